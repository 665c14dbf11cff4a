/*
 * Describes public queries for token data and converts the answers to records. Converters given to
 * `publicQuery` receive the whole response, so `listIn` names the field that holds the list; those
 * given to `publicListQuery` receive a single entry.
 */
import { toNumberOrNaN, toTimestamp } from '@/network/answer/fields';
import { toCandle, toTokenDetail, toTokenSecurity } from '@/onchain/records/tokenDetail';
import { type StatisticPeriod, toPrices, toToken } from '@/onchain/records/tokens';
import { toHolder } from '@/onchain/records/traders';
import { listIn, publicListQuery, publicQuery } from '@/onchain/walletQueries';

/** Facts, prices and charts of single tokens. Part of `WalletAccountService`. */
export const tokenRequests = {
  // The requested address is spread last, so it replaces any `token_address` in the response
  // before conversion.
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
  // `useTokenSearch` calls this only with a trimmed, non-empty keyword, and
  // `getRecommendTokenList` otherwise. Both convert with `toToken`, so its callers get the same
  // kind of list either way.
  queryToken: (keyword: string) => publicQuery('search_token', { keyword }, listIn('tokens', toToken)),
  getRecommendTokenList: () => publicQuery('recommend_tokens', {}, listIn('tokens', toToken)),
};
