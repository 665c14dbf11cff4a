import { map, type Observable } from 'rxjs';
import type { PagedListQuery } from '@/component/list/usePagedList';
import { SortMethod } from '@/market/selection/sorting';
import {
  type Data,
  requireList,
  toBoolean,
  toNumberOrNaN,
  toOptionalText,
  toPageCursor,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import { type CallableQuery, createQueryFactory } from '@/network/query/createQueryFactory';
import { AuthType } from '@/network/request/AuthType';
import { malformedReplyError } from '@/network/request/reply';
import {
  type Fields,
  hosts,
  omitEmptyFields,
  queryWithBody,
  queryWithOptionalAuth,
  sendQuery,
} from '@/network/request/requests';
import { isRecord } from '@/network/values';
import { completeSentRecord } from './operations/sentTransactions';
import { toApproval, toGasPrice, toRouteQuote } from './records/operations';
import { toBalance, toHistoryRecord, toManagedToken, toWalletInfo } from './records/ownWallet';
import { toRebateClaim, toRebateRank, toRebateRecord, toRebateToken } from './records/rebates';
import {
  type DegenPeriodType,
  type PeriodType,
  type SortKey,
  type StatisticPeriod,
  toCandle,
  toGathering,
  toPrices,
  toRankedToken,
  toToken,
  toTokenDetail,
  toTokenSecurity,
} from './records/tokens';
import {
  DEFAULT_DEGEN_PAGE_SIZE,
  type DegenTag,
  toActivity,
  toHolder,
  toHolding,
  toRecentBuyer,
  toShareContent,
  toTrade,
  toTrader,
  type TraderPeriodType,
  toWalletUser,
  WalletActivityEventType,
  type WalletTrade,
} from './records/traders';
import { USUAL_SLIPPAGE } from './swap/settings';

const pageSize = 20;

type Asker = (path: string, data?: Fields) => Observable<unknown>;

const accountPath = '/wallet/v1/';
/** Requests data of the user. */
const asUser: Asker = (path, data) => sendQuery(hosts().walletAccountHost + accountPath + path, data);
/** Requests public data, including the user's own if signed in. */
const asReader: Asker = (path, data) =>
  queryWithOptionalAuth(hosts().walletAccountHost + accountPath + path, data);
/** Requests market data. This host must not receive the user's token. */
const asAnybody: Asker = (path, data) =>
  sendQuery(`${hosts().walletAccountHost}/quotation/v1/${path}`, data, { authType: AuthType.None });
const withBody: Asker = (path, data = {}) =>
  queryWithBody(hosts().walletAccountHost + accountPath + path, data, { authType: AuthType.Access });

const service = 'onchain';
const readAsUser = createQueryFactory(service, asUser);
const readAsReader = createQueryFactory(service, asReader);
const readAsAnybody = createQueryFactory(service, asAnybody);
const readWithBody = createQueryFactory(service, withBody);

/** Reads a text from a response that is either the text itself or a record with it. */
const textIn = (reply: unknown, name: string) =>
  toOptionalText(reply) ?? toOptionalText(toRecordOrEmpty(reply)[name]);

/** For responses that are lists without a record around them. */
const readList = <Item>(
  path: string,
  data: Fields,
  convert: (item: Data) => Item,
): CallableQuery<Item[]> => ({
  key: [service, path, data],
  queryFn: () => asAnybody(path, data).pipe(map((reply) => requireList(reply).map(convert))),
});

const readPages = <Item>(
  asker: Asker,
  path: string,
  data: Fields,
  name: string,
  convert: (item: Data) => Item,
): PagedListQuery<Item> => ({
  key: [service, path, data],
  queryFn: (cursor) =>
    asker(path, omitEmptyFields({ limit: pageSize, ...data, cursor })).pipe(
      map((reply) => {
        const rows = requireList(reply, name).map(convert);
        // A page without rows is the last one, even if it has a token for another page.
        return { rows, next: rows.length ? toPageCursor(toRecordOrEmpty(reply).next) : undefined };
      }),
    ),
});

const listIn =
  <Item>(name: string, convert: (item: Data) => Item) =>
  (reply: Data): Item[] =>
    requireList(reply, name).map(convert);

const toOwnTransaction = (data: Data) => completeSentRecord(toHistoryRecord(data));

const directionOf = (method: SortMethod | undefined) => (method === SortMethod.asc ? 'asc' : 'desc');

/** Filters of the trade feeds. */
export interface TradeFilter {
  side?: 'buy' | 'sell';
  /** Minimum value in US dollars. */
  cost?: '1000' | '5000';
  token_address?: string;
}

/** Adds the contract to a trade if the request was about a single token. */
const tradeOf =
  (token_address: string | undefined) =>
  (trade: Data): WalletTrade =>
    toTrade(token_address ? { ...trade, token: { ...toRecordOrEmpty(trade.token), token_address } } : trade);

/** Repeats the parameter for each tag, as the server expects. */
const tagQuery = (tags: readonly DegenTag[] = []) =>
  tags.length ? `?${tags.map((tag) => `tag=${tag}`).join('&')}` : '';

/**
 * Requests of the on-chain wallet. Views pass them to `useQuery(WalletAccountService.getWalletInfo())`, or to
 * `usePagedList(WalletAccountService.getAssetHistoryList())` for paged lists. Other code uses `queries.fetch(…)`, or `ask()` to
 * bypass the cache.
 */
export const WalletAccountService = {
  // The user's own wallet
  getWalletInfo: () => readAsUser('wallet_info', {}, toWalletInfo),
  getWalletDeposited: (wallet: string) =>
    readAsUser('deposited', { wallet }, ({ deposited, intro, template }) => ({
      deposited: toBoolean(deposited),
      intro: toOptionalText(intro),
      /** Suggested way to fund the wallet. */
      template: template === 'transfer' ? ('transfer' as const) : ('deposit' as const),
    })),
  getAssetBalanceList: (
    orderby?: 'price' | 'value' | 'cost' | 'pnl',
    method?: SortMethod,
    include_zero = true,
  ) =>
    readPages(
      asUser,
      'balances',
      { include_zero, ...(orderby && { orderby, direction: directionOf(method) }) },
      'balances',
      toBalance,
    ),
  /** Balance of a token, in whole tokens. */
  getTokenBalanceInfo: (token_address: string) =>
    readAsUser(
      'token_balance',
      { chain: 'eth', token_address },
      ({ balance }) => toOptionalText(balance) ?? 'NaN',
    ),
  getAssetHistoryList: () =>
    readPages(asUser, 'history', { include_pending: true }, 'history', toOwnTransaction),
  /** Finds a transaction by the server's id, or by the one that the app has sent. */
  getAssetHistoryDetail: (id: { tx_id: string } | { client_order_id: string }) =>
    readAsUser('history_detail', { ...id }, (reply) => toOwnTransaction({ ...reply, ...id })),
  getManagedTokenList: () => readAsUser('managed_tokens', {}, listIn('tokens', toManagedToken)),

  // Fees, quotes and approvals. Amounts are in smallest units.
  getGasPrice: () => readAsUser('gas_price', { chain: 'eth' }, toGasPrice),
  postSwapRoute: (asked: { in_token: string; out_token: string; in_amount: string; slippage: string }) =>
    readWithBody('swap_route', asked, toRouteQuote),
  /** `token_address`: the token that isn't ETH; for two such tokens, the bought one. */
  getRecommendSlippage: (token_address: string): CallableQuery<string> => ({
    key: [service, 'recommend_slippage', { token_address }],
    queryFn: () =>
      asUser('recommend_slippage', { token_address }).pipe(
        map((reply) => textIn(reply, 'slippage') ?? USUAL_SLIPPAGE),
      ),
  }),
  /** Whether a contract may use this amount. ETH needs no approval. */
  queryApproveStatus: (token_address: string, amount: string) =>
    readAsUser('approve_status', { token_address, amount }, toApproval),
  simulateSwapApprove: (asked: { token_address: string; spender_address: string }) =>
    readWithBody('simulate_approve', asked, ({ gas_limit }) => toOptionalText(gas_limit)),
  simulateTransfer: (asked: { token_address: string; to_address: string; amount: string }) =>
    readWithBody('simulate_transfer', asked, ({ gas_limit }) => toOptionalText(gas_limit)),

  // Tokens
  getTokenBasicInfo: (token_address: string) =>
    readAsAnybody('token_info', { token_address }, (reply) => toTokenDetail({ ...reply, token_address })),
  /** Omits tokens that the server doesn't know. */
  getAssetPriceList: (tokens: readonly string[]) =>
    readAsAnybody('token_prices', { tokens: tokens.join(',') }, (reply) => toPrices(reply, tokens)),
  getTokenSecurityInfo: (token_address: string) =>
    readAsAnybody('token_security', { chain: 'eth', token_address }, toTokenSecurity),
  getTokenHolders: (token_address: string) => readList('token_holders', { token_address }, toHolder),
  /** Candles before `end_time`, oldest first. Empty if there are no earlier ones. */
  getTokenCandles: (token_address: string, interval: string, end_time?: number, limit?: number) =>
    readAsAnybody('kline', { token_address, interval, end_time, limit }, listIn('data', toCandle)),
  getCoinStatisticHistory: (token_address: string, period: StatisticPeriod) =>
    readList('token_statistic', { token_address, period }, ({ time, price }) => ({
      time: toTimestamp(time),
      price: toNumberOrNaN(price),
    })),
  queryToken: (keyword: string) => readAsAnybody('search_token', { keyword }, listIn('tokens', toToken)),
  getRecommendTokenList: () => readAsAnybody('recommend_tokens', {}, listIn('tokens', toToken)),

  // Feeds, rankings and searches
  getDegenFeedList: (tags: readonly DegenTag[] | undefined, filter: TradeFilter = {}) =>
    readPages(
      asUser,
      `smartmoney_trades${tagQuery(tags)}`,
      { limit: DEFAULT_DEGEN_PAGE_SIZE, ...filter },
      'trades',
      tradeOf(filter.token_address),
    ),
  getDegenFollowFeedList: (filter: TradeFilter = {}) =>
    readPages(
      asUser,
      'following_trades',
      { limit: DEFAULT_DEGEN_PAGE_SIZE, ...filter },
      'trades',
      tradeOf(filter.token_address),
    ),
  getHotTrendList: (period: PeriodType, orderby: SortKey, method: SortMethod, before_time?: '24h') =>
    readAsUser(
      `rank/eth/swaps/${period}`,
      { orderby, direction: directionOf(method), before_time },
      listIn('rank', toRankedToken),
    ),
  getDegenBuyList: (period: DegenPeriodType) =>
    readAsUser(`rank/eth/smart_buys/${period}`, {}, listIn('rank', toRankedToken)),
  getTopWalletList: (period: TraderPeriodType) =>
    readAsUser(`rank/eth/wallets/${period}`, {}, listIn('rank', toTrader)),
  getDegenOverviewList: () => readAsUser('smartmoney_overview', {}, listIn('gather_list', toGathering)),
  getKolCardsData: () =>
    readAsUser('discover_cards', {}, (reply) => {
      const tokens = (name: string) => toRecordList(reply[name]).map(toRankedToken);
      return {
        hot_trending: tokens('hot_trending'),
        kol_trending: tokens('kol_trending'),
        smart_trending: tokens('smart_trending'),
        top_coin_gains: tokens('top_coin_gains'),
        top_coin_losses: tokens('top_coin_losses'),
        smart_holding_7d: toRecordList(reply.smart_holding_7d).map(toGathering),
        most_profit_kols: toRecordList(reply.most_profit_kols).map(toTrader),
      };
    }),
  getDegenFollowingRecentBuy: (token_address: string) =>
    readAsUser('following_recent_buy', { token_address }, listIn('wallets', toRecentBuyer)),
  queryWalletGlobal: (keyword: string) =>
    readAsReader('search', { keyword }, (reply) => ({
      tokens: toRecordList(reply.tokens).map(toRankedToken),
      wallets: toRecordList(reply.wallets).map(toTrader),
    })),
  getSearchRecommendList: () =>
    readAsReader('search_recommend', {}, (reply) => ({
      hot_tokens: toRecordList(reply.hot_tokens).map(toRankedToken),
      top_kols: toRecordList(reply.top_kols).map(toTrader),
    })),

  // Traders
  getWalletUserInfo: (wallet_address: string) =>
    readAsReader('wallet_user', { wallet_address }, (reply) => toWalletUser({ ...reply, wallet_address })),
  getWalletRecentPnlList: (wallet: string) =>
    readPages(
      asAnybody,
      `smartmoney/eth/balances/${wallet}`,
      { orderby: 'last_active_timestamp', direction: 'desc', tx30d: true },
      'holdings',
      toHolding,
    ),
  getWalletHoldingList: (wallet: string, tx30d = true) =>
    readPages(
      asAnybody,
      `smartmoney/eth/balances/${wallet}`,
      { orderby: 'usd_value', direction: 'desc', holding: 1, hidesmall: true, tx30d },
      'holdings',
      toHolding,
    ),
  getWalletActivity: (wallet: string, token?: string) =>
    readPages(
      asAnybody,
      'wallet_activity',
      { wallet, token, type: Object.values(WalletActivityEventType) },
      'activities',
      toActivity,
    ),
  /** A trader's history with a token, optionally with one of their trades. */
  getDegenOperationDetail: (wallet: string, token_address: string, trade_id?: string) =>
    readAsReader('trader_token', { wallet, token_address, trade_id }, ({ maker_info, holding, trade }) => ({
      maker_info: toTrader({ ...toRecordOrEmpty(maker_info), wallet_address: wallet }),
      holding: toHolding({ ...toRecordOrEmpty(holding), token_address }),
      trade: isRecord(trade) ? tradeOf(token_address)(trade) : undefined,
    })),
  getWalletOperationListByToken: (wallet: string, token_address: string) =>
    readPages(
      asReader,
      'trader_token_activities',
      { wallet, token_address, limit: undefined },
      'activities',
      toActivity,
    ),
  getWalletShareContent: (wallet: string, token_address: string) =>
    readAsReader('share_content', { wallet, token_address }, toShareContent),

  // Followed wallets and tokens, and the user's names for them: see `trader/follows`.
  getUserFollowList: () => readAsUser('follow_wallets', {}, listIn('wallets', toTrader)),
  getFollowedTokenList: () =>
    readAsUser('follow_tokens', {}, (reply) => ({
      /** The user follows no token yet, so these are suggestions. */
      is_recommended: toBoolean(reply.is_recommended),
      followings: toRecordList(reply.followings).map(toRankedToken),
    })),
  getWalletRenameList: () =>
    readAsUser(
      'remark_wallets',
      {},
      listIn('remark_wallets', ({ wallet_address, remark }) => ({
        wallet_address: (toOptionalText(wallet_address) ?? '').toLowerCase(),
        remark: toOptionalText(remark) ?? '',
      })),
    ),
};

/** Rebates on swap fees. */
export const TrelmRebateService = {
  getUserTokenList: () => readPages(asUser, 'rebate_user_token', {}, 'list', toRebateToken),
  getHistoryList: (type: 'rebate' | 'cashback') =>
    readPages(asUser, 'rebate_history', { type }, 'list', toRebateRecord),
  claimHistoryList: () => readPages(asUser, 'rebate_claim_history', {}, 'list', toRebateClaim),
  getRebateRankList: () =>
    readAsUser('rebate_rank', {}, (reply) =>
      requireList(reply, 'rank_list').map((person, place) =>
        toRebateRank({ ...person, rank: person.rank ?? place + 1 }),
      ),
    ),
};

/** Accounts that the user follows on an external network, and suggestions. */
export const TwitterService = {
  /** Page where the user grants access to the followed accounts. The result contains the same token. */
  getTwitterAuth: (): CallableQuery<{ url: string; oauth_token: string }> => ({
    key: [service, 'twitter_oauth_url', {}],
    queryFn: () =>
      asUser('twitter_oauth_url').pipe(
        map((reply) => {
          const url = textIn(reply, 'url');
          if (url === undefined) throw malformedReplyError(undefined);
          // The token is also part of the page's URL.
          const asked = new URLSearchParams(url.split(/[?#]/)[1]).get('oauth_token');
          return { url, oauth_token: toOptionalText(toRecordOrEmpty(reply).oauth_token) ?? asked ?? '' };
        }),
      ),
  }),
  getFollowTwitter: (permission: { oauth_token: string; oauth_verifier: string }) =>
    readPages(asUser, 'twitter_followings', { ...permission }, 'wallets', toTrader),
  getFollowRecommend: (isSmartMoney: boolean) =>
    readAsUser(isSmartMoney ? 'recommend_smartwallets' : 'recommend_kol', {}, listIn('wallets', toTrader)),
};
