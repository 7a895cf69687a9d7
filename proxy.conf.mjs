// While developing, the app and the practice hospital share one address.
const target = process.env.PRACTICE_URL ?? 'http://127.0.0.1:4300';

export default {
  '/central': { target },
  '/repository': { target },
  '/socket.io': { target, ws: true },
};
