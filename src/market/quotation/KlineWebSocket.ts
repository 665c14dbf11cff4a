import { filter, map, type Observable } from 'rxjs';
import { type Data, recordsOf } from '@/network/answer/fields';
import { type LiveCandle, toCandle } from './LiveCandle';
import type { PairItem, WirePair } from './PairItem';
import { PushChannel } from './PushChannel';
import type { SendOnChannel } from './SendOnChannel';
import { SubscribeEventType } from './SubscribeEventType';

export interface KlineItem extends PairItem {
  /** The stream's code of the interval, such as "15m". */
  interval: string;
}

interface KlinePush extends WirePair {
  interval: string;
  candle: LiveCandle;
}

/** The candle stands in a record of its own, or beside the names of its pair and interval. */
const readPush = (sent: Data): KlinePush[] => {
  const { b, q, interval } = sent;
  const candle = toCandle(sent.candle ?? sent);
  const isNamed = typeof b === 'string' && typeof q === 'string' && typeof interval === 'string';
  return isNamed && candle ? [{ b, q, interval, candle }] : [];
};

/** The channel of the newest candles. */
export class KlineWebSocket {
  private readonly channel: PushChannel<KlineItem, KlinePush>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.kline, send);
  }

  handleKlineData(data: unknown) {
    for (const push of recordsOf(Array.isArray(data) ? data : [data]).flatMap(readPush))
      this.channel.push(push);
  }

  /** The newest candle of a pair, each time it changes. */
  getKlineObservable(item: KlineItem): Observable<LiveCandle> {
    const { market, base, quote, interval } = item;
    return this.channel.follow([{ market, base, quote, interval }]).pipe(
      filter(({ b, q, interval: pushed }) => b === base && q === quote && pushed === interval),
      map(({ candle }) => candle),
    );
  }
}
