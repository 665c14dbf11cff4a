import { filter, map, type Observable } from 'rxjs';
import { type Data, toRecordList } from '@/network/answer/fields';
import { type Candle, toCandle } from './Candle';
import type { PairItem, WirePair } from './PairItem';
import { PushChannel } from './PushChannel';
import type { SendOnChannel } from './SendOnChannel';
import { SubscribeEventType } from './SubscribeEventType';

export interface KlineItem extends PairItem {
  /** Server code of the interval, such as "15m". */
  interval: string;
}

interface KlinePush extends WirePair {
  interval: string;
  candle: Candle;
}

/** Reads a push. The candle's fields are in `candle`, or next to the names of pair and interval. */
const readPush = (record: Data): KlinePush[] => {
  const { b, q, interval } = record;
  const candle = toCandle(record.candle ?? record);
  const hasPair = typeof b === 'string' && typeof q === 'string' && typeof interval === 'string';
  return hasPair && candle ? [{ b, q, interval, candle }] : [];
};

/** Receives the newest candles through the quotation socket. */
export class KlineWebSocket {
  private readonly channel: PushChannel<KlineItem, KlinePush>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.kline, send);
  }

  handleKlineData(data: unknown) {
    for (const push of toRecordList(Array.isArray(data) ? data : [data]).flatMap(readPush))
      this.channel.push(push);
  }

  /** Emits the newest candle of a pair on each change. */
  getKlineObservable(item: KlineItem): Observable<Candle> {
    const { market, base, quote, interval } = item;
    return this.channel.pushesFor([{ market, base, quote, interval }]).pipe(
      // The market isn't compared, as pushes can omit it.
      filter(({ b, q, interval: pushed }) => b === base && q === quote && pushed === interval),
      map(({ candle }) => candle),
    );
  }
}
