import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { queryAiSuggestions } from '@/bot/create/aiStrategies';
import { toPairLimits } from '@/bot/create/checks/botLimits';
import {
  type PairRequest,
  queryFormTerms,
  undefinedOnError,
  withTradingRules,
} from '@/bot/create/checks/gridChecks';
import { expertUrl, withAge } from '@/community/strategies/signals';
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

// Currently unused by pages. The server supports these requests.

const noAllocation = {
  base_allocate: 0,
  quote_allocate: 0,
  invest: 0,
  invest_allocate: 0,
  price: 0,
  ask1: 0,
  bid1: 0,
};

/** Distribution of the investment in an infinity grid. */
export const checkIGBalanceEnough = (request: Fields): Observable<unknown> =>
  queryFormTerms('/order/check_strategy_ig_balance_enough_v2', request).pipe(
    catchError((error: unknown) => {
      const { code, message, data } = isRecord(error) ? error : {};
      // A rejection with the balance is a valid result.
      if (isRecord(data) && 'base_allocate' in data) return of(data);
      return of({ code: code ?? -1, ...noAllocation, errMsg: toOptionalText(message) ?? '' });
    }),
  );

/** Size of each grid order for a fraction of the balance; -1 if unknown. */
export const requireGridPervolume = (request: PairRequest): Observable<number> =>
  queryFormTerms('/order/get_per_vol_by_use_percent', withTradingRules(request)).pipe(
    map((response) => toOptionalNumber(toRecordOrEmpty(response).per_volume) ?? -1),
    catchError(() => of(-1)),
  );

export const queryTradeLimit = (min_price: string, max_price: string, pair: ExchangeSymbol) =>
  Number(min_price) && Number(max_price)
    ? queryFormTerms('/order/get-trade-limit', { min_price, max_price, ...toPairLimits(pair) })
    : throwError(() => 'minPrice or maxPrice can not be "" or null or undefined');

/** Past result of recurring purchases. */
export const queryAipBackTest = (base: string, quote: string, exchange: string) =>
  undefinedOnError(queryFormTerms('/ai/aip_back_test', { exchange, base, quote }));

export const requestGridProPairsBearishRatio = (base: string, quote: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/order/grid_pro/bearish_ratio`,
    { pair: `${base}_${quote}`.toLowerCase() },
    { authType: AuthType.None },
  );

const toSuggestion = (record: Data) => ({
  market: record.exchange,
  base: record.base,
  quote: record.quote,
  picked: record.picked,
  annualized: record.annualized,
  volatility: toNumberOrZero(record.volatility),
});

const toSuggestions = (records: unknown) => toRecordList(records).map(toSuggestion);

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

export const requireStableAIStrategyBatch = (exchanges: readonly string[]) =>
  queryAiSuggestions('stable_follow_square', { exchange: exchanges.join(',') }).pipe(map(toSuggestions));

export const requireMainStreamAIStrategyBatch = (exchanges: readonly string[]) =>
  queryAiSuggestions('mainstream_follow_square', { exchange: exchanges.join(',') }).pipe(map(toSuggestions));

export const requireAITradePairWithMarket = (exchange: string) =>
  queryAiSuggestions('get_pairs', { exchange });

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

export const requestStrategyScores = () =>
  sendQuery(`${hosts().TRADE_HOST}/order/statistic/bots`, {}, { authType: AuthType.None });

export const requestBotPoolData = (type: string, exchange?: string, base?: string, quote?: string) =>
  sendQuery(
    `${hosts().TRADE_HOST}/pool/bots`,
    { hm_order_type: type, ...filterOf(exchange, base, quote) },
    { authType: AuthType.None },
  );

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

export const copyTradingBot = (bot_id: string, requestId?: string) =>
  sendChange(`${hosts().TRADE_HOST}/pool/copy_bot`, { bot_id }, { ...rawToken, once: requestId });

export const requestGridProfitData = (type: string) =>
  queryForUser<unknown>(() => sendQuery(`${hosts().TRADE_HOST}/order/grid_profits`, { type }, rawToken), {
    total_profit: 0,
    total_currencies: [],
    profit_data: [],
  });

/** Pairs by volatility. */
export const queryVolatilityRank = (query: { exchange?: string } & Fields) => {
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

export const queryStrategySignal = (id: string, query: Fields) =>
  sendQuery(expertUrl(id, 'previous_alert/'), query).pipe(map((alert) => withAge(alert, now())));

export const queryStrategySignalById = (id: string, alertId: string) =>
  sendQuery(expertUrl(id, `alert/${alertId}`)).pipe(map((alert) => withAge(alert, now())));
