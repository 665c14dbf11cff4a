import { BehaviorSubject, catchError, EMPTY, exhaustMap, type Observable, timer } from 'rxjs';
import { minute } from '@/network/clock/spans';
import { EmptyExchangeSymbolDataItem, type ExchangeSymbolDataItem } from './ExchangeSymbolData';

const refreshPeriod = 5 * minute;

/**
 * Provides the pairs of one market in `subject`: stored ones after `init`, then those of the server after `register`. Both only
 * run while subscribed to.
 */
export abstract class SymbolProviderBase {
  readonly subject = new BehaviorSubject<ExchangeSymbolDataItem>(EmptyExchangeSymbolDataItem);

  /** `cacheKey`: storage key of the pairs. */
  constructor(protected readonly cacheKey: string) {}

  protected abstract initWithCache(): Observable<unknown>;
  protected abstract updateAndCache(): Observable<unknown>;

  init() {
    return this.initWithCache();
  }

  /** Refreshes now and every five minutes, without overlapping requests. Failed refreshes are ignored. */
  register(): Observable<unknown> {
    return timer(0, refreshPeriod).pipe(
      exhaustMap(() => this.updateAndCache().pipe(catchError(() => EMPTY))),
    );
  }
}
