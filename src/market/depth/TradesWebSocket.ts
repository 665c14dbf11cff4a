import { filter, map, type Observable, scan } from 'rxjs';
import type { PairItem } from '@/market/quotation/PairItem';
import { PushChannel } from '@/market/quotation/PushChannel';
import type { SendOnChannel } from '@/market/quotation/SendOnChannel';
import { SubscribeEventType } from '@/market/quotation/SubscribeEventType';
import {
  type Data,
  toNumberOrNaN,
  toOptionalId,
  toRecordList,
  toRecordOrEmpty,
  toTimestamp,
} from '@/network/answer/fields';

export interface Trade {
  id: string;
  price: number;
  /** In the base coin. */
  amount: number;
  side: 'buy' | 'sell';
  /** Milliseconds. */
  timestamp: number;
}

const toTrade = (row: Data): Trade => ({
  id: toOptionalId(row.origin_id) ?? '',
  price: toNumberOrNaN(row.price),
  amount: toNumberOrNaN(row.quantity),
  // The server sets `buyer_maker` for purchases.
  side: row.buyer_maker === true ? 'buy' : 'sell',
  timestamp: toTimestamp(row.timestamp),
});

/** Merges new trades into the known ones, newest first. Known trades remain the same objects. */
const mergeTrades = (known: Trade[], pushed: Trade[], maxCount: number): Trade[] => {
  const ids = new Set(known.map(({ id }) => id));
  const newTrades = pushed.filter(({ id }) => !ids.has(id));
  if (known.length && !newTrades.length) return known;
  return [...newTrades, ...known].toSorted((a, b) => b.timestamp - a.timestamp).slice(0, maxCount);
};

/** Receives the latest trades through the quotation socket. */
export class TradesWebSocket {
  private readonly channel: PushChannel<PairItem, Data[]>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.trade, send);
  }

  /** New trades arrive as a list, earlier ones within a record. */
  handleTradeData(data: unknown) {
    this.channel.push(toRecordList(Array.isArray(data) ? data : toRecordOrEmpty(data).data));
  }

  /** Emits the pair's latest trades, newest first. */
  getTradesObservable({ market, base, quote }: PairItem, maxCount: number): Observable<Trade[]> {
    return this.channel.pushesFor([{ market, base, quote }]).pipe(
      map((rows) => rows.filter((row) => row.base === base && row.quote === quote).map(toTrade)),
      filter((trades) => trades.length > 0),
      scan((known, pushed) => mergeTrades(known, pushed, maxCount), new Array<Trade>()),
    );
  }
}
