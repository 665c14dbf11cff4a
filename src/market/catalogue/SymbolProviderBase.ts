import { BehaviorSubject, catchError, EMPTY, exhaustMap, type Observable, timer } from 'rxjs';
import { minute } from '@/network/clock/spans';
import { EmptyExchangeSymbolDataItem, type ExchangeSymbolDataItem } from './ExchangeSymbolData';

const refreshPeriod = 5 * minute;

/** Keeps one market's part of the catalogue: from the device at first, then fresh from the servers. */
export abstract class SymbolProviderBase {
  readonly subject = new BehaviorSubject<ExchangeSymbolDataItem>(EmptyExchangeSymbolDataItem);

  /** `cacheKey` names the provider's copy on the device. */
  constructor(protected readonly cacheKey: string) {}

  protected abstract initWithCache(): Observable<unknown>;
  protected abstract updateAndCache(): Observable<unknown>;

  init() {
    return this.initWithCache();
  }

  /** Refreshes at once and every five minutes, never twice at a time. A refresh that fails changes nothing. */
  register(): Observable<unknown> {
    return timer(0, refreshPeriod).pipe(
      exhaustMap(() => this.updateAndCache().pipe(catchError(() => EMPTY))),
    );
  }
}
