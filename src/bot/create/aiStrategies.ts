import { map, type Observable } from 'rxjs';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { defineRecord, rawValue, text, toRecordList } from '@/network/answer/fields';
import { AuthType } from '@/network/request/AuthType';
import { type Fields, hosts, queryWithBody, sendQuery } from '@/network/request/requests';

// Pairs and parameters suggested by the server.

export const queryAiSuggestions = (path: string, data: Fields) =>
  queryWithBody(`${hosts().TRADE_HOST}/ai/${path}`, data);

/** Suggested infinity grid ("IG"), which has no upper limit. Fails with "no data" if there is none. */
export const requireIGAIStrategy = (exchange: string, base: string, quote: string) =>
  queryAiSuggestions('unlimited_strategy', { exchange, base, quote }).pipe(
    map((strategy) => {
      if (!strategy) throw { code: -1, message: 'no data' };
      return strategy;
    }),
  );

const readSuggestion = defineRecord({
  // Fractions: 0.05 is 5%. The same applies to `max_draw_down`.
  annualized: rawValue,
  high: rawValue,
  low: rawValue,
  grid_count: rawValue,
  strategy_id: text(),
  max_draw_down: rawValue,
  /** Several suggestions, as raw records with the same fields. If it is empty, the fields above are the only suggestion. */
  options: { read: toRecordList },
});
export interface GridSuggestion extends ReturnType<typeof readSuggestion> {
  /** Id of the exchange, which requests call `exchange`. */
  market: string;
  base: string;
  quote: string;
}

/** Suggested range for a grid. Undefined if there is none. */
export const requireAIStrategyWithSymbol = (
  market: string,
  base: string,
  quote: string,
): Observable<GridSuggestion | undefined> =>
  sendQuery(
    `${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV5}/ai_strategy/`,
    { exchange: market, base, quote },
    { authType: AuthType.None },
  ).pipe(map((response) => (response ? { market, base, quote, ...readSuggestion(response) } : undefined)));
