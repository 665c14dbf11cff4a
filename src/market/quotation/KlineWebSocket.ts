import { filter, map, type Observable } from 'rxjs';
import { isRecord } from '@/network/values';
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
  candle: Record<string, unknown>;
}

const isPush = (value: unknown): value is KlinePush =>
  isRecord(value) && typeof value.interval === 'string' && isRecord(value.candle);

/** The channel of the newest candles. */
export class KlineWebSocket {
  private readonly channel: PushChannel<KlineItem, KlinePush>;
  constructor(send: SendOnChannel) {
    this.channel = new PushChannel(SubscribeEventType.kline, send);
  }

  handleKlineData(data: unknown) {
    if (isPush(data)) this.channel.push(data);
  }

  /** The newest candle of a pair, each time it changes. */
  getKlineObservable(item: KlineItem): Observable<LiveCandle> {
    const { market, base, quote, interval } = item;
    return this.channel.follow([{ market, base, quote, interval }]).pipe(
      filter(({ b, q, interval: pushed }) => b === base && q === quote && pushed === interval),
      map(({ candle }) => toCandle(candle)),
      filter((candle) => candle !== undefined),
    );
  }
}
