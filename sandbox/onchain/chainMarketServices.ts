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

const chainMarketService: Service = {
  hosts: ['walletAccountHost'],
  register: (app, world) => {
    const facts = { ...tokenFacts, search_token: searchTokens, wallet_activity: walletActivity };
    for (const [name, answer] of Object.entries(facts))
      app.get(`/quotation/v1/${name}`, publicRoute(world, answer));
    app.get('/quotation/v1/smartmoney/eth/balances/:wallet', publicRoute(world, holdings));

    for (const [name, answer] of Object.entries({ ...walletPages, ...searches }))
      app.get(`/wallet/v1/${name}`, optionalAuthRoute(world, answer));
    for (const [name, answer] of Object.entries({ ...feeds, ...lists, ...followReads, ...rebateReads }))
      app.get(`/wallet/v1/${name}`, authenticatedRoute(world, answer));
    app.get('/wallet/v1/rank/eth/swaps/:period', authenticatedRoute(world, swapsRank));
    app.get('/wallet/v1/rank/eth/smart_buys/:period', authenticatedRoute(world, smartBuysRank));
    app.get('/wallet/v1/rank/eth/wallets/:period', authenticatedRoute(world, walletsRank));
    const changes = { ...followChanges, trade_like: like, rebate_claim_apply: claim };
    for (const [name, answer] of Object.entries(changes))
      app.post(`/wallet/v1/${name}`, authenticatedRoute(world, answer));
  },
};

/** Tokens, traders and swap rebates of the chain. */
export const chainMarketServices: Service[] = [chainMarketService, traderFaces, ...xServices];
