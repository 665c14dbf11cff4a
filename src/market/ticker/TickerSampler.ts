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

/** Between two answers about a whole market: it is heavy, and phones pay for what they receive. */
const marketPace = 5000;
/** The parts of one answer follow each other more closely. */
const longestPause = 250;
/** Where each ticker comes by itself, nobody can tell the answer from the rest: by then it has arrived. */
const answerTime = 2000;

/** Asks for many tickers once, where nobody needs each of their changes. */
export class TickerSampler {
  private readonly pushes = new Subject<number>();
  private marketSentAt = -Infinity;

  constructor(
    private readonly pool: SubsPairMgr<TickerItem>,
    private readonly wholeMarket: () => TickerItem[],
  ) {}

  /** Takes note of a push and of how many tickers it held. */
  onPush = (count: number) => this.pushes.next(count);

  /** Tells when the server has sent some tickers. Its answer is longer than what it sends all the time. */
  ask(items: readonly TickerItem[]): Observable<unknown> {
    return defer(() => {
      const others = this.pool.size;
      const whole = this.pushes.pipe(
        filter((count) => count > others),
        debounceTime(longestPause),
      );
      const answer = merge(whole, this.pushes.pipe(auditTime(answerTime))).pipe(take(1));
      return this.pool.during(items, answer);
    });
  }

  /** The same for the whole own market, which is not sent again a moment later. */
  askMarket(): Observable<unknown> {
    return defer(() => {
      if (isRecent(this.marketSentAt, marketPace)) return of(true);
      return this.ask(this.wholeMarket()).pipe(
        tap(() => {
          this.marketSentAt = Date.now();
        }),
      );
    });
  }

  /** Asks for it again and again, as long as somebody listens. */
  watchMarket = () => this.askMarket().pipe(repeat({ delay: marketPace }));
}
