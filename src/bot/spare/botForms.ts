// Spare: no page uses these requests at present, but the server supports them, and `TradeAPIImpl` offers them. They are for
// creating bots: checks of the input, suggested settings and pairs, bots that users can copy, and experts' signals.

import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { queryAiSuggestions } from '@/bot/create/aiStrategies';
import { toPairLimits } from '@/bot/create/checks/botLimits';
import {
  type PairRequest,
  queryFormTerms,
  undefinedOnError,
  withTradingRules,
} from '@/bot/create/checks/gridChecks';
import { expertUrl, withAge } from '@/community/strategies/strategyRequests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { displayOf } from '@/market/pair/displayOf';
import { loadTradeExchangeInfo } from '@/market/spare/outsideMarkets';
import {
  type Data,
  toNumberOrZero,
  toOptionalNumber,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { now } from '@/network/clock/now';
import { AuthType } from '@/network/request/AuthType';
import {
  type Fields,
  hosts,
  queryForUser,
  queryWithBody,
  rawToken,
  sendChange,
  sendQuery,
} from '@/network/request/requests';
import { isRecord } from '@/network/values';

const noAllocation = {
  base_allocate: 0,
  quote_allocate: 0,
  invest: 0,
  invest_allocate: 0,
  price: 0,
  ask1: 0,
  bid1: 0,
};

/**
 * Distribution of the investment in an infinity grid ("IG") over both coins. Never throws: after an error, the result has a
 * `code`, an `errMsg`, and amounts of 0.
 */
export const checkIGBalanceEnough = (request: Fields): Observable<unknown> =>
  queryFormTerms('/order/check_strategy_ig_balance_enough_v2', request).pipe(
    catchError((error: unknown) => {
      const { code, message, data } = isRecord(error) ? error : {};
      // If the investment is too small, the rejection contains the distribution of the minimum.
      if (isRecord(data) && 'base_allocate' in data) return of(data);
      return of({ code: code ?? -1, ...noAllocation, errMsg: toOptionalText(message) ?? '' });
    }),
  );

/** Size of each grid order in the base coin, for a fraction of the balance (`balance_percent`); -1 if unknown. */
export const requireGridPervolume = (request: PairRequest): Observable<number> =>
  queryFormTerms('/order/get_per_vol_by_use_percent', withTradingRules(request)).pipe(
    map((response) => toOptionalNumber(toRecordOrEmpty(response).per_volume) ?? -1),
    catchError(() => of(-1)),
  );

/** Minimum and maximum of an order that are valid at each price of the range. */
export const queryTradeLimit = (min_price: string, max_price: string, pair: ExchangeSymbol) =>
  Number(min_price) && Number(max_price)
    ? queryFormTerms('/order/get-trade-limit', { min_price, max_price, ...toPairLimits(pair) })
    : throwError(() => 'minPrice or maxPrice can not be "" or null or undefined');

/** Simulated result of a savings plan ("AIP", recurring purchases) over the last year. Undefined if the request fails. */
export const queryAipBackTest = (base: string, quote: string, exchange: string) =>
  undefinedOnError(queryFormTerms('/ai/aip_back_test', { exchange, base, quote }));

/** `bearish_ratio` in the response is the fraction of recent hours in which the price fell. */
export const requestGridProPairsBearishRatio = (base: string, quote: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/order/grid_pro/bearish_ratio`,
    { pair: `${base}_${quote}`.toLowerCase() },
    { authType: AuthType.None },
  );

/** `annualized` and `volatility` are fractions: 0.05 is 5%. */
const toSuggestion = (record: Data) => ({
  market: record.exchange,
  base: record.base,
  quote: record.quote,
  picked: record.picked,
  annualized: record.annualized,
  volatility: toNumberOrZero(record.volatility),
});

const toSuggestions = (records: unknown) => toRecordList(records).map(toSuggestion);

/** Suggested grids for the most traded pairs. Empty if the request fails. */
export const requireTopGridAIStrategy = (exchange: string) =>
  queryAiSuggestions('most_volume', { exchange }).pipe(
    map(toSuggestions),
    catchError(() => of([])),
  );

export const requireTopGridAIStrategyBatch = (exchanges: readonly string[]) =>
  queryAiSuggestions('batch_most_volume', { exchange: exchanges.join(',') }).pipe(
    map(toSuggestions),
    catchError(() => of([])),
  );

/** Suggested grids for pairs with stable prices. Unlike those for the most traded pairs, this throws errors. */
export const requireStableAIStrategyBatch = (exchanges: readonly string[]) =>
  queryAiSuggestions('stable_follow_square', { exchange: exchanges.join(',') }).pipe(map(toSuggestions));

/** Suggested grids for well-known pairs. Throws errors, too. */
export const requireMainStreamAIStrategyBatch = (exchanges: readonly string[]) =>
  queryAiSuggestions('mainstream_follow_square', { exchange: exchanges.join(',') }).pipe(map(toSuggestions));

/** Suggested pairs, without figures. */
export const requireAITradePairWithMarket = (exchange: string) =>
  queryAiSuggestions('get_pairs', { exchange });

/** Suggested pairs with their annual return, and their volume in the quote coin. */
export const requireAITradePairDetailWithMarket = (exchange: string) =>
  queryAiSuggestions('get_strategy', { exchange }).pipe(
    map((records) =>
      toRecordList(records).map(({ base, quote, picked, volume_to, annualized }) => ({
        base,
        quote,
        picked,
        volume: volume_to,
        annualized,
      })),
    ),
  );

/** Only one filter is possible. The market takes precedence over the coin. */
const filterOf = (exchange?: string, base?: string, quote?: string) => {
  if (exchange) return { exchange };
  return base ? { base } : { ...(quote && { quote }) };
};

/** Profit ratios and numbers of copies of the bots that users can copy. */
export const requestStrategyScores = () =>
  sendQuery(`${hosts().TRADE_HOST}/order/statistic/bots`, {}, { authType: AuthType.None });

/** Bots that all users can copy. `type` is the bot type. */
export const requestBotPoolData = (type: string, exchange?: string, base?: string, quote?: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/pool/bots`,
    { hm_order_type: type, ...filterOf(exchange, base, quote) },
    { authType: AuthType.None },
  );

/** The user's own running bots. An empty object for guests. */
export const requestMyBotData = (type: string, exchange?: string, base?: string, quote?: string) =>
  queryForUser(
    () =>
      sendQuery(
        `${hosts().TRADE_HOST}/pool/my_bots`,
        { hm_order_type: type, ...filterOf(exchange, base, quote) },
        rawToken,
      ),
    {},
  );

/** Copies a bot of the pool, with the same investment as its leader. */
export const copyTradingBot = (bot_id: string, requestId?: string) =>
  sendChange(`${hosts().TRADE_HOST}/pool/copy_bot`, { bot_id }, { ...rawToken, once: requestId });

/** Profits of the user's bots of one type, for each bot and by coin. `total_profit` only includes those in USDT. */
export const requestGridProfitData = (type: string) =>
  queryForUser<unknown>(() => sendQuery(`${hosts().TRADE_HOST}/order/grid_profits`, { type }, rawToken), {
    total_profit: 0,
    total_currencies: [],
    profit_data: [],
  });

/** Pairs by volatility, the highest first. */
export const queryVolatilityRank = (query: { exchange?: string } & Fields) => {
  // Throws for unknown markets.
  if (query.exchange) loadTradeExchangeInfo(query.exchange);
  return sendQuery(`${hosts().TRADE_HOST}/indicator/hv/rank/`, query, {
    authType: AuthType.None,
  }).pipe(
    map((data) => {
      if (!data) throw { code: -1, message: 'no data' };
      return toRecordList(toRecordOrEmpty(data).list).map(({ rank, base, quote, value }) => ({
        rank,
        base,
        quote,
        baseDisplay: displayOf(String(base), String(quote)).baseDisplay,
        volatility: value,
      }));
    }),
  );
};

/** Earlier alerts of an expert's strategy for the given pairs. */
export const queryKolStrategyHistorySignals = (
  id: string,
  pairs: readonly { base: string; quote: string }[],
  lang: string,
) =>
  queryWithBody(
    expertUrl(id, `history_alert/?lang=${encodeURIComponent(lang)}`),
    { symbols: pairs.map(({ base, quote }) => `${base}_${quote}`) },
    { authType: AuthType.Access },
  );

/** The last alert of a strategy before `time` in the query (milliseconds). `base` limits it to a coin. */
export const queryStrategySignal = (id: string, query: Fields) =>
  sendQuery(expertUrl(id, 'previous_alert/'), query).pipe(map((alert) => withAge(alert, now())));

export const queryStrategySignalById = (id: string, alertId: string) =>
  sendQuery(expertUrl(id, `alert/${alertId}`)).pipe(map((alert) => withAge(alert, now())));
