import type { Observable } from 'rxjs';
import { ask } from '@/component/alert/ask';
import { inSheet } from '@/component/alert/places';
import { lazySheet } from '@/component/sheet/lazySheet';

/** Asks before pairs go over to cross margin. Whoever leaves the sheet says no. */
const present = (symbols: readonly string[]): Observable<boolean> =>
  ask(
    inSheet([548]),
    ({ answer, leave }) =>
      lazySheet(() => import('./MultiAssetMarginToCross'), {
        symbols,
        onSubmit: answer(true),
        onDismiss: leave,
      }),
    { ifLeft: false },
  );

export const useMultiAssetMarginToCross = () => ({ present });
