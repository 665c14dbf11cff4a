/*
 * Answers requests to the `echo` host with their method, query and parsed body, plus a verdict on
 * the credentials they carry. Two independent checks recompute base64 HMAC-SHA256 signatures: one
 * tries each account secret, the other uses the environment secret and a different text layout.
 * Both need the body as a raw string, so the handler parses it only for the reply.
 */
import { createHmac } from 'node:crypto';
import type { FastifyRequest } from 'fastify';
import { accountOf } from '../account/signIns';
import { demoAccount, environmentSecret } from '../core/demoAccount';
import { ok } from '../core/envelope';
import type { Service } from '../core/service';

const tokens = new Map([
  [demoAccount.awsToken, 'access'],
  [demoAccount.tradingToken, 'spot'],
  [demoAccount.swapToken, 'swap'],
  [demoAccount.traderToken, 'trader'],
]);
const secrets = {
  spot: demoAccount.apiSecret,
  trader: demoAccount.traderApiSecret,
  swap: demoAccount.swapApiSecret,
};

const sign = (text: string, secret: string) => createHmac('sha256', secret).update(text).digest('base64');

/** Whose secret signed the request, over its method, path, body and time; nobody's when a byte is wrong. */
const signerOf = ({ method, url, headers, body }: FastifyRequest) => {
  const text = `${method}${url}${typeof body === 'string' ? body : ''}${String(headers.timestamp)}`;
  // Gives the key in `secrets` whose signature matches, such as 'swap', or undefined if none does.
  return Object.entries(secrets).find(([, secret]) => sign(text, secret) === headers.signature)?.[0];
};

const isFromTrustedPhone = ({ method, url, headers, body }: FastifyRequest) => {
  const [path = '', query = ''] = url.split('?', 2);
  // The question mark is left out: GET `/a?b=1` without a body is signed as `GET/ab=1`.
  const text = method + path + query + (typeof body === 'string' ? body : '');
  return sign(text, environmentSecret) === headers['x-signature'];
};

/** Tells a request back, with what its tokens and signatures are worth. */
export const echoService: Service = {
  hosts: ['echo'],
  register: (app, world) => {
    // Fixed demo tokens take precedence; others count as 'access' only if they belong to an
    // account in `world`.
    const kindOf = (token: string) => tokens.get(token) ?? (accountOf(world, token) ? 'access' : 'unknown');
    // Signatures cover the text that was sent, so that is what is read here.
    app.removeContentTypeParser('application/json');
    app.addContentTypeParser('application/json', { parseAs: 'string' }, (_request, body, done) =>
      done(null, body),
    );
    app.all('/*', (request) => {
      // `Bearer a|b` gives 'Bearer' and 'a|b'. Without a space, `proof` is undefined and the whole
      // header is read as tokens.
      const [kind, proof] = (request.headers.authorization ?? '').split(/ (.*)/, 2);
      return ok({
        method: request.method,
        query: request.query,
        body: typeof request.body === 'string' && request.body ? JSON.parse(request.body) : null,
        isBearer: kind === 'Bearer',
        tokens: (proof ?? kind ?? '').split('|').map((token) => token && kindOf(token)),
        signer: signerOf(request) ?? null,
        isFromTrustedPhone: isFromTrustedPhone(request),
      });
    });
  },
};
