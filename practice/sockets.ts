import type { Server } from 'socket.io';
import type { World } from './world';

/** Lets a phone in when it joins with a user's token; it then hears what concerns the user and their teams. */
export function sockets(io: Server, world: () => World): void {
  io.on('connection', (socket) => {
    socket.on('join', async ({ userId, token }: { userId?: string; token?: string } = {}) => {
      const session = world().sessions.find(
        (known) => known.token === token && known.staff.personId === userId,
      );
      if (session) {
        await socket.join([session.staff.personId, ...session.staff.teams.map(({ teamId }) => teamId)]);
        socket.emit('joined', {});
      } else socket.disconnect(true);
    });
  });
}
