/*
 * Asks the servers for suggested grid parameters, with two ways of treating a missing answer. The
 * infinity request sends a body through `suggest` and fails when no strategy comes back, so its
 * subscribers need an error handler. The range request is sent without authentication and turns
 * both an empty reply and a failure into undefined, so its subscribers cannot tell the two apart.
 */
import { catchError, map, type Observable, of } from 'rxjs';
import { AuthType } from '@/network/request/AuthType';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { type Data, recordsOf } from '../orders/fields';
import { question, askWithBody, type Fields, hosts } from '../requests';

// Pairs and parameters that the servers suggest.

export const suggest = (path: string, data: Fields) => askWithBody(`${hosts().TRADE_HOST}/ai/${path}`, data);

export const requireIGAIStrategy = (exchange: string, base: string, quote: string) =>
  suggest('unlimited_strategy', { exchange, base, quote }).pipe(
    map((strategy) => {
      // Thrown inside `map`, this reaches subscribers as an error of the stream, with the `code`
      // and `message` fields of a server's refusal.
      if (!strategy) throw { code: -1, message: 'no data' };
      return strategy;
    }),
  );

/**
 * Market and coins repeat the request; the figures are passed on unconverted, hence `unknown`.
 */
export interface GridSuggestion {
  market: string;
  base: string;
  quote: string;
  annualized: unknown;
  high: unknown;
  low: unknown;
  grid_count: unknown;
  strategy_id: unknown;
  max_draw_down: unknown;
  options: Data[];
}

/** The range that the servers suggest for a grid on a pair; nothing when they have none. */
export const requireAIStrategyWithSymbol = (
  market: string,
  base: string,
  quote: string,
): Observable<GridSuggestion | undefined> =>
  question<Data | undefined>(
    `${hosts().tradingBotApiHost}/${ExchangeOrderType.gridV5}/ai_strategy/`,
    { exchange: market, base, quote },
    { authType: AuthType.None },
  ).pipe(
    map((data) =>
      data
        ? {
            market,
            base,
            quote,
            annualized: data.annualized,
            high: data.high,
            low: data.low,
            grid_count: data.grid_count,
            strategy_id: data.strategy_id,
            max_draw_down: data.max_draw_down,
            options: recordsOf(data.options),
          }
        : undefined,
    ),
    catchError(() => of(undefined)),
  );
