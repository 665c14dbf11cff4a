import path from 'node:path';
import files from '@fastify/static';
import type { FastifyInstance } from 'fastify';

/** What the build puts there has a hash in its name and never changes; all else is asked for each time. */
const hasHash = (file: string) => path.basename(path.dirname(file)) === 'assets';

/** Serves the built web app beside the services, so that it finds them at its own address. */
export const serveWebApp = async (app: FastifyInstance, webRoot: string) => {
  await app.register(files, {
    root: path.resolve(webRoot),
    cacheControl: false,
    setHeaders: (reply, file) => {
      reply.setHeader('Cache-Control', hasHash(file) ? 'public, max-age=31536000, immutable' : 'no-cache');
      // Within a page of somebody else, a tap could be meant for what that draws over the app.
      reply.setHeader('Content-Security-Policy', "frame-ancestors 'self'");
    },
  });
};
