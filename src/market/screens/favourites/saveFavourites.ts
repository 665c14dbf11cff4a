import { finalize } from 'rxjs';
import { AccountManager } from '@/account/manager/AccountManager';
import type { Translate } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';
import { getSymbolListOrderChangType } from './getSymbolListOrderChangType';
import { sortToastAttachMethod } from './sortToastAttachMethod';

interface Pair {
  base: string;
  quote: string;
}

interface Edit {
  /** The favourites as they were. */
  opening: readonly Pair[];
  edited?: readonly Pair[];
  /** How the list of favourites is sorted. */
  sortMethod?: SortMethod;
  sortKey?: SymbolSortKey;
  st: Translate;
}

/**
 * Keeps what the user has made of the favourites. While a column sorts their list, an order by hand could not be seen:
 * then only removals are kept, and the user is told why.
 */
export const saveFavourites = (edit: Edit, onDone: () => void) => {
  const { opening, edited = [], sortMethod = SortMethod.unknown, sortKey = SymbolSortKey.pair, st } = edit;
  if (!opening.length) {
    onDone();
    return;
  }
  const isSorted = getSymbolListOrderChangType(opening, edited).sort && edited.length > 0;
  const isRefused = isSorted && sortMethod !== SortMethod.unknown;
  const list = isRefused ? [] : [...edited];
  const removed = opening.filter(
    ({ base, quote }) => !edited.some((pair) => pair.base === base && pair.quote === quote),
  );
  const told = isRefused ? sortToastAttachMethod(st, sortKey) : st('fav_list_rank_save_toast');
  const end = () => {
    toast(told);
    onDone();
  };
  if (!list.length && !removed.length) {
    end();
    return;
  }
  ProgressHud.show();
  AccountManager.shared
    .sortFavoriteSymbols(list, removed)
    .pipe(finalize(ProgressHud.dismiss))
    .subscribe({ next: end, error: showErrorToast });
};
