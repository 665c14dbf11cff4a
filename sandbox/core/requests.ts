import type { FastifyError, FastifyInstance, FastifySchemaValidationError } from 'fastify';
import { fail } from './envelope';

/** Names the value that was refused, and what would have been right. */
export const describeRefusal = ([problem]: FastifySchemaValidationError[], where: string): Error => {
  const { instancePath = '', message = 'is wrong', params = {} } = problem ?? {};
  const { allowedValues, additionalProperty } = params;
  const detail = Array.isArray(allowedValues) ? allowedValues.join(', ') : additionalProperty;
  return new Error(`${where}${instancePath} ${message}${detail ? `: ${detail}` : ''}`);
};

declare module 'fastify' {
  interface FastifyRequest {
    /** The body as it was sent, which is what signatures cover. */
    sentText: string;
  }
}

/** Reads requests as the app sends them, and tells what is wrong with one in an envelope. */
export const readRequests = (app: FastifyInstance) => {
  app.decorateRequest('sentText', '');
  // The app calls every request JSON, also one without a body.
  const readJson = app.getDefaultJsonParser('error', 'error');
  app.addContentTypeParser<string>('application/json', { parseAs: 'string' }, (request, text, done) => {
    request.sentText = text;
    if (text) void readJson(request, text, done);
    else done(null);
  });

  app.setErrorHandler<FastifyError>((error, _request, reply) => {
    const status = error.statusCode ?? 500;
    if (status >= 500) console.error(error);
    return reply.code(status).send(fail(status, error.message));
  });
};
