import path from 'node:path';
import files from '@fastify/static';
import type { FastifyInstance } from 'fastify';

/** Files in the assets folder have a hash in their name and never change. All others are revalidated. */
const hasHash = (file: string) => path.basename(path.dirname(file)) === 'assets';

/** Serves the web app from the same origin as the services. */
export const serveWebApp = async (app: FastifyInstance, webRoot: string) => {
  await app.register(files, {
    root: path.resolve(webRoot),
    cacheControl: false,
    setHeaders: (reply, file) => {
      reply.header('Cache-Control', hasHash(file) ? 'public, max-age=31536000, immutable' : 'no-cache');
      // Prevents clickjacking by pages that embed the app.
      reply.header('Content-Security-Policy', "frame-ancestors 'self'");
    },
  });
};
