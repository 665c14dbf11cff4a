import type { FastifyInstance } from 'fastify';

/** The codes with which a server may end a websocket; 1006 stands for a connection that is lost without a word. */
export const closeCode = {
  type: 'integer',
  anyOf: [{ enum: [1000, 1001, 1006, 1011, 1012, 1013] }, { minimum: 3000, maximum: 4999 }],
};

/** Ends every open websocket and tells how many there were. */
export const closeSockets = ({ websocketServer }: FastifyInstance, code?: number): number => {
  const sockets = [...websocketServer.clients];
  for (const socket of sockets)
    if (code === 1006) socket.terminate();
    else socket.close(code);
  return sockets.length;
};
