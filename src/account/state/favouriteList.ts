import { type Action, actionName, isAction } from '@/base/store/store';

export interface Pair {
  base: string;
  quote: string;
}

/** A favourite pair in the servers' format. */
export interface FavoriteSymbol extends Pair {
  /** Id of the exchange's own spot market, to which all favourites belong. Responses repeat it as `market`. */
  exchange: string;
  market?: string;
}

/** Replaces the whole list. */
export const TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL = actionName<{ favoriteSymbols: FavoriteSymbol[] }>(
  'TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL',
);
export const TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL = actionName<FavoriteSymbol | FavoriteSymbol[]>(
  'TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL',
);
export const TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL = actionName<Pair | Pair[]>(
  'TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL',
);
export const TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL = actionName<Pair>('TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL');

export const isSamePair = (first: Pair) => (second: Pair) =>
  first.base === second.base && first.quote === second.quote;

export const withoutPairs = <Item extends Pair>(list: Item[], pairs: Pair[]) =>
  list.filter((item) => !pairs.some(isSamePair(item)));

/** Appends a single new pair, but inserts several at the start, like the server. Skips duplicates. */
export const withPairs = (list: FavoriteSymbol[], added: FavoriteSymbol | FavoriteSymbol[]) => {
  if (Array.isArray(added)) return [...withoutPairs(added, list), ...list];
  return list.some(isSamePair(added)) ? list : [...list, added];
};

/** Applies an action to the favourites. Returns the same list for unrelated actions. */
export const changeFavorites = (
  currentList: FavoriteSymbol[] | undefined,
  action: Action,
): FavoriteSymbol[] | undefined => {
  const list = currentList ?? [];
  if (isAction(action, TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL)) return action.data.favoriteSymbols;
  if (isAction(action, TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL)) return withPairs(list, action.data);
  if (isAction(action, TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL)) return withoutPairs(list, [action.data].flat());
  if (isAction(action, TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL)) {
    const isTop = isSamePair(action.data);
    return [...list.filter(isTop), ...list.filter((item) => !isTop(item))];
  }
  return currentList;
};
