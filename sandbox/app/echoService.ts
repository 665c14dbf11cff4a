// Returns requests to tests, as the simulated servers have received them.

import type { FastifyRequest } from 'fastify';
import { accountOf } from '../account/signIns';
import { signatureOf, signerOf, tokensOf } from '../account/traderOf';
import { findTradingToken } from '../account/tradingTokens';
import { environmentSecret } from '../core/demoAccount';
import { ok } from '../core/envelope';
import type { Service } from '../core/service';

/** Whether the request has the additional signature of an unmodified app. */
const isFromTrustedPhone = ({ method, url, headers, sentText }: FastifyRequest) => {
  const [path = '', query = ''] = url.split('?', 2);
  return signatureOf(method + path + query + sentText, environmentSecret) === headers['x-signature'];
};

/** For tests: returns the request, and whether its tokens and signatures are valid. */
export const echoService: Service = {
  hosts: ['echo'],
  register: (app, world) => {
    const kindOf = (token: string) =>
      findTradingToken(world, token)?.kind ?? (accountOf(world, token) ? 'access' : 'unknown');
    app.all('/*', (request) =>
      ok({
        method: request.method,
        query: request.query,
        body: request.body ?? null,
        isBearer: request.headers.authorization?.startsWith('Bearer ') ?? false,
        tokens: tokensOf(request).map((token) => token && kindOf(token)),
        signer: signerOf(world, request)?.kind ?? null,
        isFromTrustedPhone: isFromTrustedPhone(request),
      }),
    );
  },
};
