/*
 * Redirects public share and sign-up addresses to the app. Each route passes the request to its
 * own `find` function, which picks a page, and `leadTo` writes that choice into the query of the
 * app's address. The hosts differ only in their routes.
 */
import type { FastifyInstance, FastifyRequest } from 'fastify';
import { servicesFor, type World } from '../core/service';

interface Target {
  page: string;
  params?: object;
  referral?: string;
}

type Asked = FastifyRequest<{ Params: Record<string, string>; Querystring: Record<string, string> }>;

/** Public addresses lead into the app, in the way that it opens links. */
const leadTo = (app: FastifyInstance, world: World, path: string, find: (asked: Asked) => Target) => {
  app.get(path, (request: Asked, reply) => {
    const { page, params = {}, referral } = find(request);
    // `params` travels as JSON in one query value, so `/s/12` gives page `SharedBot` with
    // `{"shareId":"12"}`. Spreading an undefined `referral` adds no key, which keeps the text
    // "undefined" out of the address.
    const query = new URLSearchParams({
      page,
      params: JSON.stringify(params),
      ...(referral && { referral }),
    });
    return reply.redirect(`${world.appOrigin ?? ''}/?${query}`);
  });
};

const toSignUp = ({ query }: Asked): Target => ({ page: 'PreSignUpPage', referral: query.r });

/** The links that users share. */
export const shareServices = servicesFor({
  shareHost: (app, world) => {
    for (const place of ['s', 'sr', 'a'])
      leadTo(app, world, `/${place}/:shareId`, ({ params }) => ({ page: 'SharedBot', params }));
    leadTo(app, world, '/copy_bot/:hmOrderType/:hmOrderId', ({ params, query }) => ({
      page: 'BotFeedDetail',
      params: { ...params, from: 'share' },
      referral: query.inviteCode,
    }));
  },
  webHost: (app, world) => leadTo(app, world, '/signUp', toSignUp),
  fastRegisterHost: (app, world) => leadTo(app, world, '/:lang/signUp', toSignUp),
});
