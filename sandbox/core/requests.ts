import type { FastifyError, FastifyInstance, FastifySchemaValidationError, RouteOptions } from 'fastify';
import { fail } from './envelope';

/** Names the value that was refused, and what would have been right. */
const refusal = ([problem]: FastifySchemaValidationError[], where: string) => {
  const { instancePath = '', message = 'is wrong', params = {} } = problem ?? {};
  const { allowedValues, additionalProperty } = params;
  const detail = Array.isArray(allowedValues) ? allowedValues.join(', ') : additionalProperty;
  const text = `${where}${instancePath} ${message}${detail ? `: ${detail}` : ''}`;
  return Object.assign(new Error(text), { statusCode: 400 });
};

/**
 * Compiles a path's schemas with its first request. All of them at the start would take a third of it, and most sandboxes
 * need none.
 */
const checkLate = (route: RouteOptions) => {
  const { body, querystring } = route.schema ?? {};
  if (!body && !querystring) return;
  route.schema = undefined;
  route.preValidation = (request, _reply, next) => {
    for (const [where, schema, value] of [
      ['body', body, request.body],
      ['querystring', querystring, request.query],
    ] as const) {
      if (!schema) continue;
      const check = request.compileValidationSchema(schema, where);
      if (!check(value ?? null)) return next(refusal(check.errors ?? [], where));
    }
    next();
  };
};

declare module 'fastify' {
  interface FastifyRequest {
    /** The body as it was sent, which is what signatures cover. */
    sentText: string;
  }
}

/** Reads requests as the app sends them, and tells what is wrong with one in an envelope. */
export const readRequests = (app: FastifyInstance) => {
  app.addHook('onRoute', checkLate);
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
