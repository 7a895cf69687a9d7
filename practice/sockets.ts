import type { Server } from 'socket.io';
import type { World } from './world';

/** Lets a phone in when it joins with a user's token. */
export function sockets(io: Server, world: () => World): void {
  io.on('connection', (socket) => {
    socket.on('join', ({ userId, token }: { userId?: string; token?: string } = {}) => {
      const known = world().sessions.some(
        (session) => session.token === token && session.staff.personId === userId,
      );
      if (known) socket.emit('joined', {});
      else socket.disconnect(true);
    });
  });
}
