/*
 * Serves a few fixed HTML pages on the web host. They are built once when the module loads, and
 * registration adds one GET route for each of them, so a request only sends a finished string.
 */
import type { Service } from '../core/service';

/**
 * Both values go into the markup unescaped, so a `<` or `&` in them has to be written as an
 * entity.
 */
const page = (title: string, text: string) => `<!doctype html>
<html lang="en">
  <meta charset="utf-8" />
  <meta name="viewport" content="width=device-width" />
  <meta name="color-scheme" content="light dark" />
  <title>${title}</title>
  <style>body { font: 14px/1.6 system-ui, sans-serif; margin: 16px; max-width: 40em }</style>
  <h1>${title}</h1>
  <p>${text}</p>
</html>`;

const documents = {
  '': page('The exchange', 'This is the web site of the sandbox. It holds what the app opens.'),
  faq: page(
    'Questions and answers',
    'Is this real money? No. Where do codes arrive? In the mail box that the sandbox names when it starts.',
  ),
  terms: page(
    'Terms of service',
    'This is a sandbox. No money moves here, and nothing that you do in it binds anyone.',
  ),
  'margin-facility-agreement': page(
    'Margin facility agreement',
    'The sandbox lends nothing that anyone would have to give back.',
  ),
  privacy: page(
    'Privacy policy',
    'The sandbox keeps what you enter in its memory, on this machine, until it stops.',
  ),
};

/** The exchange's web site, as far as the app opens it. */
export const webService: Service = {
  hosts: ['webHost'],
  register: (app) => {
    // The key is the path, so `faq` answers at `/faq`. Without the type, Fastify would send a
    // string as plain text.
    for (const [name, text] of Object.entries(documents))
      app.get(`/${name}`, (_request, reply) => reply.type('text/html').send(text));
  },
};
