// Simulates the service for published bots.

import { imageUrlFor } from '../../../community/past/writePast';
import { personToWire } from '../../../community/people';
import { servicesFor } from '../../../core/service';
import {
  authenticatedRoute,
  optionalAuthRoute,
  type PublicRequestContext,
  publicRoute,
} from '../authenticatedRoute';
import {
  buyOnce,
  describeAction,
  investInPath,
  openPath,
  ownCopies,
  purchaseOf,
  startCopy,
} from './copyActions';
import { toPublicRecord } from './copyService';
import { lockFunds, performanceOf, rankingBy } from './performance';
import { operationsOf, publicList, publicLists, strategiesOf } from './publishedLists';
import { publishedToWire, sharedBotOf } from './publishedRecord';

/** Public data of shared bots, and requests to copy them. */
export const publishedServices = servicesFor({
  // Public data of the bots, and their copies.
  kolTApi: (app, world) => {
    // Shorthand for GET routes whose handler needs only a public context. Handlers that need a
    // signed-in user are registered with `authenticatedRoute` instead.
    const get = (path: string, handler: (context: PublicRequestContext) => unknown) =>
      app.get(path, publicRoute(world, handler));
    // Sends the same copies as `/copy_trade_list_v2`, but wrapped in `results`, while v2 sends the
    // value of `ownCopies` as it is.
    app.get(
      '/copy_trade_list',
      authenticatedRoute(world, (context) => ({ results: ownCopies(context) })),
    );
    app.get('/copy_trade_list_v2', authenticatedRoute(world, ownCopies));
    app.post('/order_action', publicRoute(world, describeAction));
    // This path and `investInPath` are constants of `copyActions`, so they are changed there
    // together with their handlers.
    app.post(openPath, authenticatedRoute(world, startCopy));
    app.post(investInPath, authenticatedRoute(world, buyOnce));
    app.get('/enhanced_aip/transfer_info', authenticatedRoute(world, purchaseOf));
    get('/trading_bot/detail', (context) => toPublicRecord(context.exchange, sharedBotOf(context)));
    get('/trading_bot/overview', performanceOf);
    get('/trading_bot/opening_sub_order_list', strategiesOf);
    // Each key of `publicLists` becomes a route, and `publicList(list)` runs once at registration
    // to make its handler. A key named `operation_list` would clash with the route below, as
    // Fastify rejects a path that is registered twice.
    for (const list of Object.keys(publicLists)) get(`/trading_bot/${list}`, publicList(list));
    get('/trading_bot/operation_list', operationsOf);
    // `rankingBy` is called at registration and returns the handler, so both rankings share their
    // code and differ only in this argument.
    get('/copy_trade_investment_ranking', rankingBy('invested'));
    get('/copy_trade_profit_ranking', rankingBy('profit'));
    get('/eb_lock_fund/list', lockFunds);
  },
  // Shared bots as posts of the community's feed.
  kolFApi: (app, world) => {
    app.get(
      '/order_feed_list/trading_bot_order',
      optionalAuthRoute(world, (context) => {
        const bot = sharedBotOf(context);
        const { head_path } = personToWire(world, bot.userId);
        const { origin } = context;
        // Later spreads win, so `head_path` and `banner_info` would replace fields of the same
        // name from `publishedToWire`. Spreading a falsy value adds nothing: an owner without a
        // picture path gets no `head_path` key at all, rather than an empty one.
        return {
          ...publishedToWire(context, bot),
          ...(head_path && { head_path }),
          // Promotes dual investments.
          ...(bot.kind.type === 'dual_auto' && {
            banner_info: {
              img_url: imageUrlFor(origin, 'offer-earn'),
              page: `${origin}/webHost/stocks`,
              page_type: 'web',
            },
          }),
        };
      }),
    );
  },
});
