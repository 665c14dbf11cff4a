// Spare: live trades and tickers, which the servers support, but no page uses at present. `ExchangeID.VIZEDIR2` is the app's own
// market. "mbq" in messages stands for market, base and quote.
//
// Live tickers come from two servers. The ticker service has the markets of all exchanges, but lacks some pairs. Each call of
// `getTickerListByHMServerObservable` opens a connection to it. The price servers of the app's own exchange use the connection that
// all pages share (`getTickerSocket`).

import { auditTime, catchError, concat, exhaustMap, filter, map, merge, Observable, throwError } from 'rxjs';
import { ExchangeID } from '@/market/catalogue/marketSupport';
import { createSocketSubject } from '@/market/quotation/createSocketSubject';
import { queryWholeTicker, toWire } from '@/market/ticker/askTickers';
import type { TickerPair } from '@/market/ticker/symbolKey';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { type Data, toNumberOrNaN, toRecordList } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { hosts } from '@/network/request/requests';
import { requestWithRetry } from '@/network/request/requestWithRetry';
import { isRecord } from '@/network/values';

const toTrade = (trade: Data) => {
  const [base, quote] = [String(trade.base), String(trade.quote)];
  return {
    base,
    quote,
    // This spelling is part of the interface.
    symobol: `${base}/${quote}`.toUpperCase(),
    // The server sets `buyer_maker` for purchases.
    side: trade.buyer_maker === true ? 'buy' : 'sell',
    timestamp: trade.timestamp,
    price: trade.price,
    amount: trade.quantity,
    fee: 0,
    order: trade.origin_id,
    id: trade.origin_id,
  };
};

/** Trades of a pair: first the recent ones, then each new one. */
export const getTradesWebSocketObservable = (
  base: string,
  quote: string,
  exchange: string = ExchangeID.VIZEDIR2,
) =>
  listen('/stream', {
    host: hosts().webSocketHost,
    greeting: { action: 'subscribe', channel: 'trades.history', data: [{ exchange, base, quote }] },
    // The first message contains the recent trades, one level deeper.
    read: ({ data }) => (isRecord(data) && data.action === 'since' ? data.data : data),
  }).pipe(map((trades) => trades.map(toTrade)));

/** Live tickers of a market, or of some pairs. Returns undefined without both. */
export const getMarketWSTickerObservable = (market?: string, pairs?: readonly TickerPair[]) => {
  if (market)
    return listen('/ws/ticker/market', { greeting: { market } }).pipe(map((rows) => rows.map(toLiveTicker)));
  return pairs && getTickerListByHMServerObservable(pairs);
};

/** Live ticker from the shared connection. It lacks the price in US dollars (`fiat`), which is requested at most once a second. */
const tickerFromSharedConnection = (base: string, quote: string) =>
  getTickerSocket()
    .getTickerObservableByPair(ExchangeID.VIZEDIR2, base, quote)
    .pipe(
      auditTime(1000),
      exhaustMap((ticker) =>
        queryWholeTicker(base, quote).pipe(
          map((quoted) => {
            if (!quoted) throw new Error('The pair has no ticker');
            return { ...ticker, fiat: quoted.fiat };
          }),
        ),
      ),
    );

/** Error for a ticker without a price. Only used within `getTicker`. */
const missingPrice = 'not support';

/**
 * Ticker of a pair: the current one first, then live updates, both from the ticker service. A ticker without a price means that the
 * service lacks the pair. The updates then come from the exchange's own price servers, over the shared connection.
 */
export const getTicker = (base: string, quote: string) => {
  const initial = queryWholeTicker(base, quote).pipe(filter((ticker) => ticker !== undefined));
  const live = getTickerListByHMServerObservable([{ base, quote }]).pipe(map(([ticker]) => ticker));
  return merge(initial, live).pipe(
    map((ticker) => {
      if (!ticker?.latest) throw missingPrice;
      return ticker;
    }),
    catchError((error: unknown) =>
      error === missingPrice
        ? tickerFromSharedConnection(base, quote)
        : throwError(() => 'getTicker went wrong!'),
    ),
  );
};

/** Follows a stream that has completed, so that `requestWithRetry` connects again. */
const connectionEnded = throwError(() => new Error('The server has ended the connection'));

/** Live tickers of some pairs, over a connection that is restored automatically. */
export const getTickerListByHMServerObservable = (pairs: readonly TickerPair[]) =>
  requestWithRetry(
    () =>
      concat(
        listen('/ws/ticker', {
          greeting: { mbq: pairs.map(toWire) },
          farewell: { code: 4000, msg: 'websocket disappear' },
        }),
        connectionEnded,
      ),
    { name: 'getTickerListByHMServerObservable' },
  ).pipe(map((rows) => rows.map((row) => ({ ...toLiveTicker(row), exchange: row.market }))));

export const toLiveTicker = (row: Data) => {
  const [base, quote] = [String(row.base).toUpperCase(), String(row.quote).toUpperCase()];
  const [latest, changePercent] = [toNumberOrNaN(row.price), toNumberOrNaN(row.change_percent)];
  return {
    symbol: `${base}/${quote}`,
    base,
    quote,
    latest,
    fiat: row.fiat,
    changePercent,
    // An approximation, as `changePercent` (a fraction) refers to the earlier price.
    prev24HPrice: new SafeDecimal(latest).minus(new SafeDecimal(latest).times(changePercent)).toNumber(),
    high: row.high,
    low: row.low,
    baseVol: row.volume,
    quoteVol: row.volume_to,
    fullName: row.full_name,
  };
};

interface SocketOptions {
  host?: string;
  /** Message sent after connecting. */
  greeting: object;
  /** Message sent before disconnecting. */
  farewell?: object;
  /** Extracts the list from a message. */
  read?: (message: Data) => unknown;
}

/** Lists that a socket sends after the greeting. Messages without a list are ignored. */
const listen = (
  path: string,
  { host = hosts().tickerSocket, greeting, farewell, read = ({ data }) => data }: SocketOptions,
): Observable<Data[]> =>
  new Observable((subscriber) => {
    const sendMessage = (message: object) => socket.next(JSON.stringify(message));
    const socket = createSocketSubject(`${host}${path}`, () => sendMessage(greeting));
    const subscription = socket.subscribe({
      next: (message) => {
        const list = isRecord(message) && read(message);
        if (Array.isArray(list)) subscriber.next(toRecordList(list));
      },
      error: (error: unknown) => subscriber.error(error),
      complete: () => subscriber.complete(),
    });
    return () => {
      if (farewell) sendMessage(farewell);
      subscription.unsubscribe();
    };
  });
