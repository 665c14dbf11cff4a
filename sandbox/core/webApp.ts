// Simulates the web server that delivers the app.

import path from 'node:path';
import files from '@fastify/static';
import type { FastifyInstance } from 'fastify';

/** Files in the assets folder have a hash in their name and never change. All others are revalidated. */
const hasHash = (file: string) => path.basename(path.dirname(file)) === 'assets';

/** Prevents clickjacking by pages that embed the app, and scripts of others. The page itself limits its requests, too. */
const appPolicy = "frame-ancestors 'self'; script-src 'self'";
/** `frame.html` runs the scripts of the support chat: as it is sandboxed, these can't read the app's data. */
const framePolicy = "frame-ancestors 'self'; sandbox allow-scripts allow-forms allow-popups";

/** Serves the web app from the same origin as the services. */
export const serveWebApp = async (app: FastifyInstance, webRoot: string) => {
  await app.register(files, {
    root: path.resolve(webRoot),
    cacheControl: false,
    setHeaders: (reply, file) => {
      reply.header('Cache-Control', hasHash(file) ? 'public, max-age=31536000, immutable' : 'no-cache');
      // Browsers ignore this header without HTTPS, and so on this machine.
      reply.header('Strict-Transport-Security', 'max-age=31536000');
      reply.header('Content-Security-Policy', path.basename(file) === 'frame.html' ? framePolicy : appPolicy);
    },
  });
};
