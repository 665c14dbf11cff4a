import {
  auditTime,
  debounceTime,
  defer,
  filter,
  merge,
  type Observable,
  of,
  repeat,
  Subject,
  take,
  tap,
} from 'rxjs';
import type { SubsPairMgr } from '@/market/quotation/SubsPairMgr';
import { isRecent } from '@/network/clock/isRecent';
import type { TickerItem } from './Ticker';

/** Milliseconds between two requests for all pairs, which transfer a lot of data. */
const allPairsInterval = 5000;
/** Milliseconds. A longer gap ends a response that consists of several pushes. */
const maxPushGap = 250;
/** Milliseconds from the first push until a response counts as complete, if each ticker is pushed separately. */
const responseTimeout = 2000;

/**
 * Requests many tickers once, for callers that don't need each change. The tickers arrive in the cache of `TickerWebsocket`; the
 * observables of this class only emit when they are there.
 */
export class TickerSampler {
  private readonly pushes = new Subject<number>();
  private allPairsReceivedAt = -Infinity;

  constructor(
    private readonly pool: SubsPairMgr<TickerItem>,
    /** Returns the items to subscribe for all pairs of the exchange. */
    private readonly allPairItems: () => TickerItem[],
  ) {}

  /** Call it for each push with the number of its tickers. */
  onPush = (count: number) => this.pushes.next(count);

  /**
   * Subscribes to tickers until the server has sent them once, and then emits. Pushes don't say whether they belong to the
   * response. But a push with more tickers than were subscribed before can't be an ordinary update, so it does. If there is none,
   * as the tickers are pushed one by one, the response counts as complete some time after the first push.
   */
  requestTickers(items: readonly TickerItem[]): Observable<unknown> {
    return defer(() => {
      const subscribedCount = this.pool.size;
      const completeResponse = this.pushes.pipe(
        filter((count) => count > subscribedCount),
        debounceTime(maxPushGap),
      );
      const timeout = this.pushes.pipe(auditTime(responseTimeout));
      const response = merge(completeResponse, timeout).pipe(take(1));
      return this.pool.subscribeDuring(items, response);
    });
  }

  /** Requests all tickers of the exchange. Emits immediately if the last response is recent. */
  requestAllPairs(): Observable<unknown> {
    return defer(() => {
      if (isRecent(this.allPairsReceivedAt, allPairsInterval)) return of(true);
      return this.requestTickers(this.allPairItems()).pipe(
        tap(() => {
          this.allPairsReceivedAt = Date.now();
        }),
      );
    });
  }

  /** Repeats the request regularly while there are subscribers. */
  watchAllPairs = () => this.requestAllPairs().pipe(repeat({ delay: allPairsInterval }));
}
