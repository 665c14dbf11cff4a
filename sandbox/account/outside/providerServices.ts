// Simulates the sign-in pages of Google and Telegram.

import type { FastifyReply } from 'fastify';
import { consentPage, returnPage } from '../../core/pages';
import type { Service } from '../../core/service';
import { takePerson, issueIdentityToken } from './outsidePeople';

type Query = Record<string, string>;

/** Redirects only to short links of the exchange. */
const redirectToApp = (reply: FastifyReply, address = '', addressSuffix: string) =>
  /^https?:\/\/(127\.0\.0\.1|localhost)(:\d+)?\/shortLinkHost\//.test(address)
    ? reply.redirect(address + addressSuffix)
    : reply.code(400).send('unknown redirect_uri');

/** Simulates the sign-in with Google. The app exchanges a code for tokens, by which the exchange finds the user's identity. */
export const googleService: Service = {
  hosts: ['googleHost'],
  register: (app, world) => {
    app.addContentTypeParser(
      'application/x-www-form-urlencoded',
      { parseAs: 'string' },
      (_request, text, done) => done(null, Object.fromEntries(new URLSearchParams(String(text)))),
    );
    app.get<{ Querystring: Query }>('/o/oauth2/v2/auth', ({ query }, reply) =>
      reply
        .type('text/html')
        .send(consentPage('Sandbox Google', 'E-mail address', 'demo@velkor.test', query)),
    );
    // The form of the consent page is sent to this address.
    app.get<{ Querystring: Query }>('/o/oauth2/v2/answer', ({ query }, reply) => {
      const { redirect_uri, state = '', account = '', choice } = query;
      const result: Query =
        choice === 'continue'
          ? { state, code: issueIdentityToken(world, { account, account_type: 'email' }) }
          : { state, error: 'access_denied' };
      // The address already has a query.
      return redirectToApp(reply, redirect_uri, `&${new URLSearchParams(result).toString()}`);
    });
    app.post<{ Body: Query }>('/token', ({ body }, reply) => {
      const person = body.grant_type === 'authorization_code' && takePerson(world, body.code);
      if (!person) return reply.code(400).send({ error: 'invalid_grant' });
      return { id_token: issueIdentityToken(world, person), access_token: issueIdentityToken(world, person) };
    });
  },
};

/** Simulates the sign-in with Telegram, which returns the identity in the address. */
export const telegramService: Service = {
  hosts: ['telegramHost'],
  register: (app, world) => {
    app.get<{ Querystring: Query }>('/auth', ({ query }, reply) =>
      reply.type('text/html').send(consentPage('Sandbox Telegram', 'Phone number', '+819012345678', query)),
    );
    app.get<{ Querystring: Query }>('/answer', ({ query }, reply) => {
      const { return_to, account = '', choice } = query;
      // The exchange identifies the person by `hash` only.
      const person = { hash: issueIdentityToken(world, { account, account_type: 'phone_number' }), id: 1 };
      const result = Buffer.from(JSON.stringify(person)).toString('base64url');
      return redirectToApp(reply, return_to, choice === 'continue' ? `#tgAuthResult=${result}` : '');
    });
  },
};

/** Target of the providers' redirects. */
export const shortLinkService: Service = {
  hosts: ['shortLinkHost'],
  // "/" stands for the origin of the page itself.
  register: (app, { appOrigin = '/' }) => {
    app.get('/sl/download', (_request, reply) => reply.type('text/html').send(returnPage(appOrigin)));
  },
};
