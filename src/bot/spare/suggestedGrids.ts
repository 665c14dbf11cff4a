// Spare: no page uses these requests at present, but the server supports them, and `TradeAPIImpl` offers them. They suggest
// grid bots and pairs to users who create a bot.

import { catchError, map, of } from 'rxjs';
import { queryAiSuggestions } from '@/bot/create/aiStrategies';
import { displayOf } from '@/market/pair/displayOf';
import { loadTradeExchangeInfo } from '@/market/spare/outsideMarkets';
import { type Data, toNumberOrZero, toRecordList, toRecordOrEmpty } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, sendQuery } from '@/network/request/requests';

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
