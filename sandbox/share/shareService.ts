// Simulates the public links that users share.

import type { FastifyInstance, FastifyRequest } from 'fastify';
import { servicesFor, type World } from '../core/service';

interface Target {
  page: string;
  params?: object;
  /** Invitation code of the user who shared the link. */
  referral?: string;
}

type ShareRequest = FastifyRequest<{ Params: Record<string, string>; Querystring: Record<string, string> }>;

/** Redirects a public address to a page of the app. */
const redirectToPage = (
  app: FastifyInstance,
  world: World,
  path: string,
  find: (context: ShareRequest) => Target,
) => {
  app.get(path, (request: ShareRequest, reply) => {
    const { page, params = {}, referral } = find(request);
    const query = new URLSearchParams({
      page,
      params: JSON.stringify(params),
      ...(referral && { referral }),
    });
    return reply.redirect(`${world.appOrigin ?? ''}/?${query}`);
  });
};

const toSignUp = ({ query }: ShareRequest): Target => ({ page: 'PreSignUpPage', referral: query.r });

export const shareServices = servicesFor({
  shareHost: (app, world) => {
    // The first part of a bot's link depends on its type.
    for (const path of ['s', 'sr', 'a'])
      redirectToPage(app, world, `/${path}/:shareId`, ({ params }) => ({ page: 'SharedBot', params }));
    redirectToPage(app, world, '/copy_bot/:hmOrderType/:hmOrderId', ({ params, query }) => ({
      page: 'BotFeedDetail',
      params: { ...params, from: 'share' },
      referral: query.inviteCode,
    }));
  },
  webHost: (app, world) => redirectToPage(app, world, '/signUp', toSignUp),
  fastRegisterHost: (app, world) => redirectToPage(app, world, '/:lang/signUp', toSignUp),
});
