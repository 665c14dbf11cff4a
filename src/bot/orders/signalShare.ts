import { catchError, map, type Observable, of, throwError } from 'rxjs';
import { localeData } from '@/base/texts/localeData';
import { isUnknown } from '@/change/change';
import { OutdatedError } from '@/change/checks';
import { queryKolStrategyDetail } from '@/community/strategies/strategyRequests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrNaN, toOptionalNumber } from '@/network/answer/fields';
import type { ServerQuery } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { type CopySignal, copySignals } from './copySignals';

// Experts publish trading signals that users' bots can follow, and get a share of the profit of these bots. Users' own signals have
// no such share, and no public record.

type Pair = Pick<ExchangeSymbol, 'base' | 'quote'>;

/** Current profit share of the expert, for a signal that `copySignals` doesn't list. Empty for a signal of the user's own. */
export const signalShare = (pair: Pair, id: string): ServerQuery<Pick<CopySignal, 'share'>> => ({
  key: [...copySignals(pair).key, id],
  queryFn: () =>
    queryKolStrategyDetail(id, localeData.read().locale).pipe(
      map((signal) => ({ share: toOptionalNumber(signal.share_ratio) })),
      // The server rejects requests for users' own signals. Other errors mean that the share is still unknown.
      catchError((error: unknown) => (isUnknown(error) ? throwError(() => error) : of({}))),
    ),
});

/**
 * Checks before a copy is created that the expert hasn't raised the profit share above the displayed one. Emits true, or fails
 * with an `OutdatedError`.
 */
export const isSignalShareUnchanged = (pair: Pair, { id, share }: CopySignal): Observable<boolean> => {
  // The form displayed no share that could have changed: the signal is the user's own, or the server omits its share.
  if (share === undefined) return of(true);
  return queryKolStrategyDetail(id, localeData.read().locale).pipe(
    map((latest) => {
      if (toNumberOrNaN(latest.share_ratio) <= share) return true;
      void queries.refresh(copySignals(pair).key);
      throw new OutdatedError();
    }),
  );
};
