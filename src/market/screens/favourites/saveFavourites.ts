import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { Translate } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import { columns } from '@/market/screens/list/columns';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';

interface Pair {
  base: string;
  quote: string;
}

/** Says that a column decides the order of the favourites, so that an order by hand is not kept. */
export const sortToastAttachMethod = (translate: Translate, sortKey: SymbolSortKey): string =>
  translate('fav_list_sorted_toast', { column: translate(columns[sortKey].title) });

const isSame = (a: Pair | undefined, b: Pair | undefined) => a?.base === b?.base && a?.quote === b?.quote;

/** What became of a list of pairs: whether some are gone, and whether the others stand in another order. */
export const getSymbolListOrderChangType = (before?: readonly Pair[], after?: readonly Pair[]) => {
  const del = before?.length !== after?.length;
  if (!before?.length || !after?.length) return { del, sort: false };
  const [longer, shorter] = before.length > after.length ? [before, after] : [after, before];
  const common = longer.filter((pair) => shorter.some((other) => isSame(pair, other)));
  return { del, sort: shorter.some((pair, place) => !isSame(pair, common[place])) };
};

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
