// Simulates the connection to the user's account on X.

import { randomBytes } from 'node:crypto';
import { RejectedRequestError } from '../../account/RejectedRequestError';
import { oncePerWorld } from '../../core/oncePerWorld';
import { consentPage } from '../../core/pages';
import type { Service, World } from '../../core/service';
import { authenticatedRoute, type RequestContext } from '../../exchange/services/authenticatedRoute';
import { pageAfterCursor } from '../cursorPages';
import { bestOf } from '../market/lists';
import { chainContextOf } from '../view';
import { watchlistFor } from './follows';
import { traderToWire } from './people';
import { traders } from './traders';

/** Requested permissions by token. They have a verifier once the user has agreed. */
const permissionsIn = oncePerWorld(() => new Map<string, { userId: string; verifier?: string }>());
const randomText = () => randomBytes(16).toString('hex');

const askForPermission = ({ world, userId, origin }: RequestContext) => {
  const oauth_token = randomText();
  permissionsIn(world).set(oauth_token, { userId });
  return { url: `${origin}/xHost/oauth/authorize?oauth_token=${oauth_token}`, oauth_token };
};

/** Traders whom the user follows on X. In the sandbox, these are the same for all users. */
const followings = (context: RequestContext) => {
  const { oauth_token = '', oauth_verifier } = context.query;
  const permission = permissionsIn(context.world).get(oauth_token);
  if (!permission?.verifier || permission.verifier !== oauth_verifier || permission.userId !== context.userId)
    throw new RejectedRequestError(40010100, 'X does not know this permission');
  const view = chainContextOf(context);
  const { wallets } = watchlistFor(context.world, context.userId);
  const followedTraders = traders.filter(({ x }, i) => x && i % 2 === 0).map(({ address: id }) => ({ id }));
  const { page, next } = pageAfterCursor(followedTraders, context.query);
  return { wallets: page.map(({ id }) => traderToWire(view, id, wallets.has(id))), next };
};

/** Lists traders to follow: those that the user follows on X, and recommended ones. */
const linkService: Service = {
  hosts: ['walletAccountHost'],
  register: (app, world) => {
    app.get('/wallet/v1/twitter_oauth_url', authenticatedRoute(world, askForPermission));
    app.get('/wallet/v1/twitter_followings', authenticatedRoute(world, followings));
    for (const [name, tag] of [
      ['recommend_smartwallets', 'smart_degen'],
      ['recommend_kol', 'kol'],
    ] as const)
      app.get(
        `/wallet/v1/${name}`,
        authenticatedRoute(world, (context) => ({ wallets: bestOf(context, chainContextOf(context), tag) })),
      );
  },
};

const resultOfChoice = (
  world: World,
  { oauth_token = '', choice }: Record<string, string>,
): Record<string, string> => {
  const permission = permissionsIn(world).get(oauth_token);
  if (!permission || choice !== 'continue') return { denied: oauth_token };
  permission.verifier = randomText();
  return { oauth_token, oauth_verifier: permission.verifier };
};

/** Consent page of X. Its answer redirects to the page that returns the result to the app, as for the other providers. */
const consentService: Service = {
  hosts: ['xHost'],
  register: (app, world) => {
    app.get<{ Querystring: Record<string, string> }>('/oauth/authorize', ({ query }, reply) =>
      reply.type('text/html').send(consentPage('Sandbox X', 'User name', '@demo', query)),
    );
    app.get<{ Querystring: Record<string, string> }>('/oauth/answer', ({ query }, reply) =>
      reply.redirect(`/shortLinkHost/sl/download?${new URLSearchParams(resultOfChoice(world, query))}`),
    );
  },
};

export const xServices: Service[] = [linkService, consentService];
