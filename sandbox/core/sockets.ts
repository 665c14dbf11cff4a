// Closes the websockets of the simulated servers.

import type { FastifyInstance } from 'fastify';

/** JSON schema for the close code that a test sends. 1006 drops the connection without a close message. */
export const closeCode = {
  type: 'integer',
  anyOf: [{ enum: [1000, 1001, 1006, 1011, 1012, 1013] }, { minimum: 3000, maximum: 4999 }],
};

/** Closes all open websockets and returns their number. */
export const closeSockets = ({ websocketServer }: FastifyInstance, code?: number): number => {
  const sockets = [...websocketServer.clients];
  for (const socket of sockets)
    if (code === 1006) socket.terminate();
    else socket.close(code);
  return sockets.length;
};
