// Simulates how the servers parse and validate requests.

import type { FastifyError, FastifyInstance, FastifySchemaValidationError, RouteOptions } from 'fastify';
import { fail } from './envelope';

/** Error message with the rejected value and the allowed ones. */
const createValidationError = ([firstError]: FastifySchemaValidationError[], location: string) => {
  const { instancePath = '', message = 'is wrong', params = {} } = firstError ?? {};
  const { allowedValues, additionalProperty } = params;
  const detail = Array.isArray(allowedValues) ? allowedValues.join(', ') : additionalProperty;
  const text = `${location}${instancePath} ${message}${detail ? `: ${detail}` : ''}`;
  return Object.assign(new Error(text), { statusCode: 400 });
};

/** Compiles the schemas of a route at its first request, as compiling all of them would slow down the start by a third. */
const compileLazily = (route: RouteOptions) => {
  const { body, querystring } = route.schema ?? {};
  if (!body && !querystring) return;
  route.schema = undefined;
  route.preValidation = (request, _reply, next) => {
    for (const [location, schema, value] of [
      ['body', body, request.body],
      ['querystring', querystring, request.query],
    ] as const) {
      if (!schema) continue;
      const validate = request.compileValidationSchema(schema, location);
      if (!validate(value ?? null)) return next(createValidationError(validate.errors ?? [], location));
    }
    next();
  };
};

declare module 'fastify' {
  interface FastifyRequest {
    /** The unparsed body, which signatures are calculated from. */
    sentText: string;
  }
}

/** Parses requests in the app's format, and returns errors in an envelope. */
export const readRequests = (app: FastifyInstance) => {
  app.addHook('onRoute', compileLazily);
  app.decorateRequest('sentText', '');
  // "error": rejects bodies with the keys "__proto__" or "constructor".
  const readJson = app.getDefaultJsonParser('error', 'error');
  app.addContentTypeParser<string>('application/json', { parseAs: 'string' }, (request, text, done) => {
    request.sentText = text;
    // The app sends the JSON content type even without a body.
    if (text) void readJson(request, text, done);
    else done(null);
  });

  app.setErrorHandler<FastifyError>((error, _request, reply) => {
    const status = error.statusCode ?? 500;
    if (status >= 500) console.error(error);
    return reply.code(status).send(fail(status, error.message));
  });
};
