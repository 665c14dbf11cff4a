import { finalize } from 'rxjs';
import { AccountManager } from '@/account/signedIn/AccountManager';
import type { Translate } from '@/base/texts/translate';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { showErrorToast, toast } from '@/component/toast/toast';
import type { CoinPair } from '@/market/quotation/PairItem';
import { columns } from '@/market/screens/list/columns';
import { SortMethod, SymbolSortKey } from '@/market/selection/sorting';

/** Text of a toast: a manual order can't be saved while the list is sorted by a column. */
export const sortToastAttachMethod = (translate: Translate, sortKey: SymbolSortKey): string =>
  translate('fav_list_sorted_toast', { column: translate(columns[sortKey].title) });

const isSamePair = (a: CoinPair | undefined, b: CoinPair | undefined) =>
  a?.base === b?.base && a?.quote === b?.quote;

/** Compares two lists of pairs. `del`: the length differs. `sort`: the pairs that are in both lists have another order. */
export const getSymbolListOrderChangType = (before?: readonly CoinPair[], after?: readonly CoinPair[]) => {
  const del = before?.length !== after?.length;
  if (!before?.length || !after?.length) return { del, sort: false };
  const [longer, shorter] = before.length > after.length ? [before, after] : [after, before];
  const common = longer.filter((pair) => shorter.some((other) => isSamePair(pair, other)));
  return { del, sort: shorter.some((pair, index) => !isSamePair(pair, common[index])) };
};

interface Edit {
  /** Favourites before the change. */
  originalPairs: readonly CoinPair[];
  edited?: readonly CoinPair[];
  /** Current sorting of the list of favourites; `unknown` is the user's own order. */
  sortMethod?: SortMethod;
  sortKey?: SymbolSortKey;
  st: Translate;
}

/**
 * Saves the edited favourites. While the list is sorted by a column, a manual order would have no effect: saves only removals
 * then, and explains why.
 */
export const saveFavourites = (edit: Edit, onDone: () => void) => {
  const {
    originalPairs,
    edited = [],
    sortMethod = SortMethod.unknown,
    sortKey = SymbolSortKey.pair,
    st,
  } = edit;
  if (!originalPairs.length) {
    onDone();
    return;
  }
  const { sort: isReordered } = getSymbolListOrderChangType(originalPairs, edited);
  const isOrderIgnored = isReordered && sortMethod !== SortMethod.unknown;
  // An empty list changes no order: only `removed` is applied.
  const list = isOrderIgnored ? [] : [...edited];
  const removed = originalPairs.filter(
    ({ base, quote }) => !edited.some((pair) => pair.base === base && pair.quote === quote),
  );
  const message = isOrderIgnored ? sortToastAttachMethod(st, sortKey) : st('fav_list_rank_save_toast');
  const finish = () => {
    toast(message);
    onDone();
  };
  if (!list.length && !removed.length) {
    finish();
    return;
  }
  ProgressHud.show();
  AccountManager.shared
    .sortFavoriteSymbols(list, removed)
    .pipe(finalize(ProgressHud.dismiss))
    .subscribe({ next: finish, error: showErrorToast });
};
