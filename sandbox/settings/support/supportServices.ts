// Simulates the external help desk.

import { withUser } from '../../account/withUser';
import { fail, ok } from '../../core/envelope';
import { oncePerWorld } from '../../core/oncePerWorld';
import type { Service } from '../../core/service';
import { chatTokenFor, type Visitor, visitorOf } from './chatTokens';
import { widget } from './widget';

interface Greeting extends Partial<Visitor> {
  token?: string;
}

/**
 * Visitors of the help desk, the latest last. `key`: the app's key for the help desk. `isSigned`: identified by a token, instead
 * of the name and contact details that the page has sent.
 */
const deskIn = oncePerWorld(() => ({
  /** Whether users get a token that identifies them. */
  givesTokens: true,
  visitors: [] as { key: string; isSigned: boolean; visitor: Visitor }[],
}));

/** Issues the tokens that identify users to the help desk. */
const tokenService: Service = {
  hosts: ['accountServiceHost'],
  register: (app, world) => {
    app.get(
      '/user/support_chat_token',
      withUser(world, (account) =>
        ok(deskIn(world).givesTokens ? { jwt_token: chatTokenFor(world, account) } : {}),
      ),
    );
  },
};

/** Simulates an external help desk: the chat script for web pages, and its server. */
const deskService: Service = {
  hosts: ['webHost'],
  register: (app, world) => {
    app.get('/help-desk/widget.js', (_request, reply) => reply.type('text/javascript').send(widget));
    app.post<{ Querystring: { key?: string }; Body: Greeting }>(
      '/help-desk/visitor',
      ({ query: { key = '' }, body: { token, name = '', email = '', phone = '' } }) => {
        const signedVisitor = token === undefined ? undefined : visitorOf(world, token);
        if (token !== undefined && !signedVisitor) return fail(401, 'This token is not valid');
        const visitor = signedVisitor ?? { name, email, phone };
        deskIn(world).visitors.push({ key, isSigned: signedVisitor !== undefined, visitor });
        return ok(visitor);
      },
    );
  },
};

/** Returns the visitors of the help desk. `{ "givesTokens": false }` disables tokens, so that only contact fields remain. */
const deskSwitch: Service = {
  hosts: ['sandbox'],
  register: (app, world) => {
    app.get('/help-desk', () => deskIn(world).visitors);
    const properties = { givesTokens: { type: 'boolean' } };
    const schema = {
      body: { type: 'object', required: ['givesTokens'], additionalProperties: false, properties },
    };
    app.post<{ Body: { givesTokens: boolean } }>('/help-desk', { schema }, ({ body }) => {
      deskIn(world).givesTokens = body.givesTokens;
      return body;
    });
  },
};

export const supportServices: Service[] = [tokenService, deskService, deskSwitch];
