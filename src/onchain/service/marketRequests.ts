import { SortMethod } from '@/market/selection/sorting';
import { toRecordList } from '@/network/answer/fields';
import {
  type DegenPeriodType,
  type PeriodType,
  type SortKey,
  toGathering,
  toRankedToken,
} from '@/onchain/records/rankedTokens';
import {
  DEFAULT_DEGEN_PAGE_SIZE,
  type DegenTag,
  toRecentBuyer,
  toTrader,
  type TraderPeriodType,
} from '@/onchain/records/traders';
import { listIn, optionalAuthQuery, pagedQuery, requestAsUser, userQuery } from '@/onchain/walletQueries';
import { directionOf } from './directionOf';
import { toTradeOf } from './toTradeOf';

/** Filters of the trade feeds. */
export interface TradeFilter {
  side?: 'buy' | 'sell';
  /** Minimum value in US dollars. */
  cost?: '1000' | '5000';
  token_address?: string;
}

/** Repeats the parameter for each tag, as the server expects. */
const tagParameters = (tags: readonly DegenTag[] = []) =>
  tags.length ? `?${tags.map((tag) => `tag=${tag}`).join('&')}` : '';

/**
 * Feeds of trades, rankings, and the search. Part of `WalletAccountService`. In names, "degen" and "smart" stand for successful
 * traders, "kol" for well-known ones.
 */
export const marketRequests = {
  getDegenFeedList: (tags: readonly DegenTag[] | undefined, filter: TradeFilter = {}) =>
    pagedQuery(
      requestAsUser,
      `smartmoney_trades${tagParameters(tags)}`,
      { limit: DEFAULT_DEGEN_PAGE_SIZE, ...filter },
      'trades',
      toTradeOf(filter.token_address),
    ),
  getDegenFollowFeedList: (filter: TradeFilter = {}) =>
    pagedQuery(
      requestAsUser,
      'following_trades',
      { limit: DEFAULT_DEGEN_PAGE_SIZE, ...filter },
      'trades',
      toTradeOf(filter.token_address),
    ),
  /** With `before_time`, only tokens that are less than a day old. */
  getHotTrendList: (period: PeriodType, orderby: SortKey, method: SortMethod, before_time?: '24h') =>
    userQuery(
      `rank/eth/swaps/${period}`,
      { orderby, direction: directionOf(method), before_time },
      listIn('rank', toRankedToken),
    ),
  getDegenBuyList: (period: DegenPeriodType) =>
    userQuery(`rank/eth/smart_buys/${period}`, {}, listIn('rank', toRankedToken)),
  getTopWalletList: (period: TraderPeriodType) =>
    userQuery(`rank/eth/wallets/${period}`, {}, listIn('rank', toTrader)),
  /** Tokens that several successful wallets buy or hold. */
  getDegenOverviewList: () => userQuery('smartmoney_overview', {}, listIn('gather_list', toGathering)),
  getKolCardsData: () =>
    userQuery('discover_cards', {}, (response) => {
      const tokens = (name: string) => toRecordList(response[name]).map(toRankedToken);
      return {
        hot_trending: tokens('hot_trending'),
        kol_trending: tokens('kol_trending'),
        smart_trending: tokens('smart_trending'),
        top_coin_gains: tokens('top_coin_gains'),
        top_coin_losses: tokens('top_coin_losses'),
        smart_holding_7d: toRecordList(response.smart_holding_7d).map(toGathering),
        most_profit_kols: toRecordList(response.most_profit_kols).map(toTrader),
      };
    }),
  /** Followed traders who have recently bought the token. */
  getDegenFollowingRecentBuy: (token_address: string) =>
    userQuery('following_recent_buy', { token_address }, listIn('wallets', toRecentBuyer)),
  queryWalletGlobal: (keyword: string) =>
    optionalAuthQuery('search', { keyword }, (response) => ({
      tokens: toRecordList(response.tokens).map(toRankedToken),
      wallets: toRecordList(response.wallets).map(toTrader),
    })),
  getSearchRecommendList: () =>
    optionalAuthQuery('search_recommend', {}, (response) => ({
      hot_tokens: toRecordList(response.hot_tokens).map(toRankedToken),
      top_kols: toRecordList(response.top_kols).map(toTrader),
    })),
};
