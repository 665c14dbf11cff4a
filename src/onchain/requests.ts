import { map } from 'rxjs';
import { SortMethod } from '@/market/selection/sorting';
import {
  type Data,
  requireList,
  toBoolean,
  toNumberOrNaN,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';
import type { CallableQuery } from '@/network/query/createQueryFactory';
import { malformedReplyError } from '@/network/request/reply';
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
import { DEFAULT_SLIPPAGE } from './swap/settings';
import {
  bodyQuery,
  listIn,
  optionalAuthQuery,
  pagedQuery,
  publicListQuery,
  publicQuery,
  requestAsUser,
  requestPublicData,
  requestWithOptionalAuth,
  service,
  textIn,
  userQuery,
} from './walletQueries';

/** Adds data that the app stored when it sent the transaction, as the server can omit it. */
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
const toTradeOf =
  (token_address: string | undefined) =>
  (trade: Data): WalletTrade =>
    toTrade(token_address ? { ...trade, token: { ...toRecordOrEmpty(trade.token), token_address } } : trade);

/** Repeats the parameter for each tag, as the server expects. */
const tagParameters = (tags: readonly DegenTag[] = []) =>
  tags.length ? `?${tags.map((tag) => `tag=${tag}`).join('&')}` : '';

/**
 * Requests of the on-chain wallet. `Degen` and `smartmoney` in names stand for successful wallets, `Kol` for experts.
 *
 * Views pass the requests to `useQuery(WalletAccountService.getWalletInfo())`, or to
 * `usePagedList(WalletAccountService.getAssetHistoryList())` for paged lists. Other code uses `queries.fetch(…)`, or their
 * `queryFn()` to bypass the cache.
 */
export const WalletAccountService = {
  // The user's own wallet
  getWalletInfo: () => userQuery('wallet_info', {}, toWalletInfo),
  /** Whether the wallet was ever funded; if not, with a text and a suggestion for it. */
  getWalletDeposited: (wallet: string) =>
    userQuery('deposited', { wallet }, ({ deposited, intro, template }) => ({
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
    pagedQuery(
      requestAsUser,
      'balances',
      { include_zero, ...(orderby && { orderby, direction: directionOf(method) }) },
      'balances',
      toBalance,
    ),
  /** Balance of a token, in whole tokens. */
  getTokenBalanceInfo: (token_address: string) =>
    userQuery(
      'token_balance',
      { chain: 'eth', token_address },
      ({ balance }) => toOptionalText(balance) ?? 'NaN',
    ),
  getAssetHistoryList: () =>
    pagedQuery(requestAsUser, 'history', { include_pending: true }, 'history', toOwnTransaction),
  /** Finds a transaction by the server's id, or by the one that the app has sent. */
  getAssetHistoryDetail: (id: { tx_id: string } | { client_order_id: string }) =>
    userQuery('history_detail', { ...id }, (response) => toOwnTransaction({ ...response, ...id })),
  getManagedTokenList: () => userQuery('managed_tokens', {}, listIn('tokens', toManagedToken)),

  // Fees, quotes and approvals. Amounts are in smallest units, slippage limits in percent.
  getGasPrice: () => userQuery('gas_price', { chain: 'eth' }, toGasPrice),
  postSwapRoute: (params: { in_token: string; out_token: string; in_amount: string; slippage: string }) =>
    bodyQuery('swap_route', params, toRouteQuote),
  /** `token_address`: the token that isn't ETH; for two such tokens, the bought one. */
  getRecommendSlippage: (token_address: string): CallableQuery<string> => ({
    key: [service, 'recommend_slippage', { token_address }],
    queryFn: () =>
      requestAsUser('recommend_slippage', { token_address }).pipe(
        map((response) => textIn(response, 'slippage') ?? DEFAULT_SLIPPAGE),
      ),
  }),
  /** Whether the swap contract may spend this amount of the token. ETH needs no approval. */
  queryApproveStatus: (token_address: string, amount: string) =>
    userQuery('approve_status', { token_address, amount }, toApproval),
  /** Returns the gas limit that an approval needs. */
  simulateSwapApprove: (params: { token_address: string; spender_address: string }) =>
    bodyQuery('simulate_approve', params, ({ gas_limit }) => toOptionalText(gas_limit)),
  /** Returns the gas limit that a transfer needs. */
  simulateTransfer: (params: { token_address: string; to_address: string; amount: string }) =>
    bodyQuery('simulate_transfer', params, ({ gas_limit }) => toOptionalText(gas_limit)),

  // Tokens
  getTokenBasicInfo: (token_address: string) =>
    publicQuery('token_info', { token_address }, (response) => toTokenDetail({ ...response, token_address })),
  /** Omits tokens that the server doesn't know. */
  getAssetPriceList: (tokens: readonly string[]) =>
    publicQuery('token_prices', { tokens: tokens.join(',') }, (response) => toPrices(response, tokens)),
  getTokenSecurityInfo: (token_address: string) =>
    publicQuery('token_security', { chain: 'eth', token_address }, toTokenSecurity),
  getTokenHolders: (token_address: string) => publicListQuery('token_holders', { token_address }, toHolder),
  /** Candles before `end_time` (milliseconds), oldest first. Empty if there are no earlier ones. */
  getTokenCandles: (token_address: string, interval: string, end_time?: number, limit?: number) =>
    publicQuery('kline', { token_address, interval, end_time, limit }, listIn('data', toCandle)),
  getCoinStatisticHistory: (token_address: string, period: StatisticPeriod) =>
    publicListQuery('token_statistic', { token_address, period }, ({ time, price }) => ({
      time: toTimestamp(time),
      price: toNumberOrNaN(price),
    })),
  queryToken: (keyword: string) => publicQuery('search_token', { keyword }, listIn('tokens', toToken)),
  getRecommendTokenList: () => publicQuery('recommend_tokens', {}, listIn('tokens', toToken)),

  // Feeds, rankings and searches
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

  // Traders
  getWalletUserInfo: (wallet_address: string) =>
    optionalAuthQuery('wallet_user', { wallet_address }, (response) =>
      toWalletUser({ ...response, wallet_address }),
    ),
  /** All tokens that the wallet has traded within 30 days, including those it has sold. */
  getWalletRecentPnlList: (wallet: string) =>
    pagedQuery(
      requestPublicData,
      `smartmoney/eth/balances/${wallet}`,
      { orderby: 'last_active_timestamp', direction: 'desc', tx30d: true },
      'holdings',
      toHolding,
    ),
  /** Without small balances. `tx30d`: only tokens that the wallet has traded within 30 days. */
  getWalletHoldingList: (wallet: string, { tx30d = true } = {}) =>
    pagedQuery(
      requestPublicData,
      `smartmoney/eth/balances/${wallet}`,
      { orderby: 'usd_value', direction: 'desc', holding: 1, hidesmall: true, tx30d },
      'holdings',
      toHolding,
    ),
  getWalletActivity: (wallet: string, token?: string) =>
    pagedQuery(
      requestPublicData,
      'wallet_activity',
      { wallet, token, type: Object.values(WalletActivityEventType) },
      'activities',
      toActivity,
    ),
  /** A trader's history with a token, optionally with one of their trades. */
  getDegenOperationDetail: (wallet: string, token_address: string, trade_id?: string) =>
    optionalAuthQuery(
      'trader_token',
      { wallet, token_address, trade_id },
      ({ maker_info, holding, trade }) => ({
        maker_info: toTrader({ ...toRecordOrEmpty(maker_info), wallet_address: wallet }),
        holding: toHolding({ ...toRecordOrEmpty(holding), token_address }),
        trade: isRecord(trade) ? toTradeOf(token_address)(trade) : undefined,
      }),
    ),
  getWalletOperationListByToken: (wallet: string, token_address: string) =>
    pagedQuery(
      requestWithOptionalAuth,
      'trader_token_activities',
      // `undefined` leaves out the default page size.
      { wallet, token_address, limit: undefined },
      'activities',
      toActivity,
    ),
  getWalletShareContent: (wallet: string, token_address: string) =>
    optionalAuthQuery('share_content', { wallet, token_address }, toShareContent),

  // Followed wallets and tokens, and the user's names for them: see `trader/follows`.
  getUserFollowList: () => userQuery('follow_wallets', {}, listIn('wallets', toTrader)),
  getFollowedTokenList: () =>
    userQuery('follow_tokens', {}, (response) => ({
      /** The user follows no token yet, so these are suggestions. */
      is_recommended: toBoolean(response.is_recommended),
      followings: toRecordList(response.followings).map(toRankedToken),
    })),
  getWalletRenameList: () =>
    userQuery(
      'remark_wallets',
      {},
      listIn('remark_wallets', ({ wallet_address, remark }) => ({
        wallet_address: (toOptionalText(wallet_address) ?? '').toLowerCase(),
        remark: toOptionalText(remark) ?? '',
      })),
    ),
};

/** Rebates on swap fees. "Trelm" is the on-chain wallet. */
export const TrelmRebateService = {
  getUserTokenList: () => pagedQuery(requestAsUser, 'rebate_user_token', {}, 'list', toRebateToken),
  getHistoryList: (type: 'rebate' | 'cashback') =>
    pagedQuery(requestAsUser, 'rebate_history', { type }, 'list', toRebateRecord),
  claimHistoryList: () => pagedQuery(requestAsUser, 'rebate_claim_history', {}, 'list', toRebateClaim),
  getRebateRankList: () =>
    userQuery('rebate_rank', {}, (response) =>
      requireList(response, 'rank_list').map((entry, index) =>
        toRebateRank({ ...entry, rank: entry.rank ?? index + 1 }),
      ),
    ),
};

/** Accounts that the user follows on an external network, and suggestions. */
export const TwitterService = {
  /** Page where the user grants access to the followed accounts. It returns to the app with `oauth_token` in the address. */
  getTwitterAuth: (): CallableQuery<{ url: string; oauth_token: string }> => ({
    key: [service, 'twitter_oauth_url', {}],
    queryFn: () =>
      requestAsUser('twitter_oauth_url').pipe(
        map((response) => {
          const url = textIn(response, 'url');
          if (url === undefined) throw malformedReplyError(undefined);
          // The token is also part of the page's URL.
          const tokenInUrl = new URLSearchParams(url.split(/[?#]/)[1]).get('oauth_token');
          return {
            url,
            oauth_token: toOptionalText(toRecordOrEmpty(response).oauth_token) ?? tokenInUrl ?? '',
          };
        }),
      ),
  }),
  getFollowTwitter: (permission: { oauth_token: string; oauth_verifier: string }) =>
    pagedQuery(requestAsUser, 'twitter_followings', { ...permission }, 'wallets', toTrader),
  getFollowRecommend: (isSmartMoney: boolean) =>
    userQuery(isSmartMoney ? 'recommend_smartwallets' : 'recommend_kol', {}, listIn('wallets', toTrader)),
};
