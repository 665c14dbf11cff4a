// Closes connections when the simulated servers stop.

import type { Socket } from 'node:net';
import type { FastifyInstance } from 'fastify';

/** Closes open connections when the sandbox stops, instead of waiting for idle clients. */
export const endConnectionsOnClose = (app: FastifyInstance) => {
  const connections = new Set<Socket>();
  app.server.on('connection', (connection) => {
    connections.add(connection);
    connection.once('close', () => connections.delete(connection));
  });
  app.addHook('preClose', (done) => {
    // Milliseconds in which pending responses can still be sent.
    setTimeout(() => {
      for (const connection of connections) connection.destroy();
    }, 300).unref();
    done();
  });
};
