import { filter, map, type Observable, scan } from 'rxjs';
import type { CoinPair } from '@/market/quotation/PairItem';
import { PushChannel } from '@/market/quotation/PushChannel';
import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import { isRecord } from '@/network/values';

type Prices = ReadonlyMap<string, number>;

/** Receives the prices that are used to value balances. */
export class CurrencyPriceWebSocket {
  private readonly channel: PushChannel<CoinPair, Prices>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.currencyPrice, send);
  }

  /** Reads a list of prices (`p`) with the coins of their pairs (`b` and `q`). */
  handleData(data: unknown) {
    const prices = new Map<string, number>();
    for (const item of Array.isArray(data) ? data : [])
      if (isRecord(item) && Number(item.p) > 0) prices.set(`${item.b}/${item.q}`, Number(item.p));
    if (prices.size) this.channel.push(prices);
  }

  /** Emits the known prices of the given pairs, by key such as "BTC/USDT". */
  getCurrencyPriceObservable(pairs: readonly CoinPair[]): Observable<Prices> {
    // The channel emits the prices of all its subscribers.
    const symbols = new Set(pairs.map(({ base, quote }) => `${base}/${quote}`));
    // Records of pairs have more fields. Only these two are sent.
    return this.channel.pushesFor(pairs.map(({ base, quote }) => ({ base, quote }))).pipe(
      map((pushed) => [...pushed].filter(([symbol]) => symbols.has(symbol))),
      filter((pushed) => pushed.length > 0),
      scan((known, pushed) => new Map([...known, ...pushed]), new Map<string, number>()),
    );
  }
}
