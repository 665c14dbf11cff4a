import { filter, map, type Observable, scan } from 'rxjs';
import { isRecord } from '@/network/values';
import type { PairItem, WirePair } from '../quotation/PairItem';
import { PushChannel } from '../quotation/PushChannel';
import type { SendOnChannel } from '../quotation/SendOnChannel';
import { SubscribeEventType } from '../quotation/SubscribeEventType';

export interface Trade {
  id: number | string;
  price: number;
  amount: number;
  side: 'buy' | 'sell';
  /** In milliseconds. */
  timestamp: number;
}

interface TradesPush extends WirePair {
  list: Trade[];
}

const isPush = (value: unknown): value is TradesPush => isRecord(value) && Array.isArray(value.list);

/** The latest trades, the newest first. Those that are known stay the same objects. */
const mergeTrades = (known: Trade[], pushed: Trade[], maxCount: number): Trade[] => {
  const ids = new Set(known.map(({ id }) => id));
  const fresh = pushed.filter(({ id }) => !ids.has(id));
  if (known.length && !fresh.length) return known;
  return [...fresh, ...known].toSorted((a, b) => b.timestamp - a.timestamp).slice(0, maxCount);
};

/** The channel of the latest trades. */
export class TradesWebSocket {
  private readonly channel: PushChannel<PairItem, TradesPush>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.trade, send);
  }

  handleTradeData(data: unknown) {
    if (isPush(data)) this.channel.push(data);
  }

  /** The pair's latest trades, the newest first. */
  getTradesObservable({ market, base, quote }: PairItem, maxCount: number): Observable<Trade[]> {
    return this.channel.follow([{ market, base, quote }]).pipe(
      filter(({ b, q }) => b === base && q === quote),
      map(({ list }) =>
        list.map((trade) => ({
          ...trade,
          price: Number(trade.price),
          amount: Number(trade.amount),
          timestamp: Number(trade.timestamp),
        })),
      ),
      scan((known, pushed) => mergeTrades(known, pushed, maxCount), new Array<Trade>()),
    );
  }
}
