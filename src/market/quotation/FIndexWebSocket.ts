import { filter, map, type Observable, scan } from 'rxjs';
import { toNumberOrNaN, toTimestamp } from '@/network/answer/fields';
import { isRecord } from '@/network/values';
import { getDefaultExchange } from './exchanges';
import type { PairItem, WirePair } from './PairItem';
import { PushChannel } from './PushChannel';
import type { SendOnChannel } from './SendOnChannel';
import { SubscribeEventType } from './SubscribeEventType';

interface IndexFigures {
  index_price: number;
  mark_price: number;
  /** As a fraction: 0.0001 is 0.01%. */
  next_funding_rate: number;
  /** Milliseconds. */
  next_funding_time: number;
}

/** Index price, mark price and funding of a perpetual. */
export interface FuturesIndex extends IndexFigures {
  exchange: string;
  symbol: string;
  base: string;
  quote: string;
}

/** Checks only the pair: `toIndex` converts the other fields. */
const isWireIndex = (value: unknown): value is WirePair & IndexFigures =>
  isRecord(value) && typeof value.b === 'string' && typeof value.q === 'string';

const toIndex = ({ e = getDefaultExchange(), b, q, ...figures }: WirePair & IndexFigures): FuturesIndex => ({
  exchange: e,
  symbol: `${b}/${q}`,
  base: b,
  quote: q,
  index_price: toNumberOrNaN(figures.index_price),
  mark_price: toNumberOrNaN(figures.mark_price),
  next_funding_rate: toNumberOrNaN(figures.next_funding_rate),
  next_funding_time: toTimestamp(figures.next_funding_time),
});

/** Receives index data of perpetuals through the quotation socket. */
export class FIndexWebSocket {
  private readonly channel: PushChannel<PairItem, ReadonlyMap<string, FuturesIndex>>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.fIndex, send);
  }

  handleData(data: unknown) {
    const indexes = (Array.isArray(data) ? data : [data]).filter(isWireIndex).map(toIndex);
    if (indexes.length) this.channel.push(new Map(indexes.map((index) => [index.symbol, index])));
  }

  getFIndexObservableByPair(market: string, base: string, quote: string): Observable<FuturesIndex> {
    return this.channel.pushesFor([{ market, base, quote }]).pipe(
      // The channel also emits pushes about other pairs.
      map((indexes) => indexes.get(`${base}/${quote}`)),
      filter((index) => index !== undefined),
    );
  }

  /** Emits the known indexes of the given pairs, in their order. */
  getFIndexObservableBatch(pairs: readonly PairItem[]): Observable<FuturesIndex[]> {
    // Callers may pass larger records: select the fields to send.
    return this.channel.pushesFor(pairs.map(({ market, base, quote }) => ({ market, base, quote }))).pipe(
      scan((known, pushed) => new Map([...known, ...pushed]), new Map<string, FuturesIndex>()),
      map((known) => pairs.flatMap(({ base, quote }) => known.get(`${base}/${quote}`) ?? [])),
      filter((indexes) => indexes.length > 0),
    );
  }
}
