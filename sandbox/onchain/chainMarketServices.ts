// Simulates the services for tokens and traders of a chain.

import type { Service } from '../core/service';
import { authenticatedRoute, optionalAuthRoute, publicRoute } from '../exchange/services/authenticatedRoute';
import { lists, smartBuysRank, swapsRank, walletsRank } from './market/lists';
import { searches, searchTokens } from './market/search';
import { tokenFacts } from './market/tokenFacts';
import { claim, rebateReads } from './rebates/rebates';
import { feeds, like } from './traders/feeds';
import { followChanges, followReads } from './traders/follows';
import { traderFaces } from './traders/people';
import { holdings, walletActivity, walletPages } from './traders/walletPages';
import { xServices } from './traders/xPages';

/**
 * Each group of handlers is registered with the wrapper for its kind of access. The keys of the
 * handler objects become the last part of the path, so renaming a key changes the address that
 * clients request.
 */
const chainMarketService: Service = {
  hosts: ['walletAccountHost'],
  register: (app, world) => {
    // For example, `search_token` is served at `/quotation/v1/search_token`.
    const publicRoutes = { ...tokenFacts, search_token: searchTokens, wallet_activity: walletActivity };
    for (const [name, handler] of Object.entries(publicRoutes))
      app.get(`/quotation/v1/${name}`, publicRoute(world, handler));
    app.get('/quotation/v1/smartmoney/eth/balances/:wallet', publicRoute(world, holdings));

    for (const [name, handler] of Object.entries({ ...walletPages, ...searches }))
      app.get(`/wallet/v1/${name}`, optionalAuthRoute(world, handler));
    // These share the `/wallet/v1/` prefix with the loop above. Fastify refuses a second GET route
    // with the same path, so a name may occur in only one of the two loops.
    for (const [name, handler] of Object.entries({ ...feeds, ...lists, ...followReads, ...rebateReads }))
      app.get(`/wallet/v1/${name}`, authenticatedRoute(world, handler));
    // Rankings take the period from the path: `/rank/eth/smart_buys/24h` gives `period` the value
    // `24h`.
    app.get('/wallet/v1/rank/eth/swaps/:period', authenticatedRoute(world, swapsRank));
    app.get('/wallet/v1/rank/eth/smart_buys/:period', authenticatedRoute(world, smartBuysRank));
    app.get('/wallet/v1/rank/eth/wallets/:period', authenticatedRoute(world, walletsRank));
    // Handlers that change something are kept apart from the reads, because they are registered as
    // POST.
    const changes = { ...followChanges, trade_like: like, rebate_claim_apply: claim };
    for (const [name, handler] of Object.entries(changes))
      app.post(`/wallet/v1/${name}`, authenticatedRoute(world, handler));
  },
};

/** Tokens, traders with their avatars, swap rebates, and the connection to the user's account on X. */
export const chainMarketServices: Service[] = [chainMarketService, traderFaces, ...xServices];
