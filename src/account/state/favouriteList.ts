import { type Action, actionName, isAction } from '@/base/store/store';

export interface Pair {
  base: string;
  quote: string;
}

/** A pair that the user keeps at hand, as the servers know it. */
export interface FavoriteSymbol extends Pair {
  exchange: string;
  market?: string;
}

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

const isSame = (one: Pair) => (other: Pair) => one.base === other.base && one.quote === other.quote;

export const withoutPairs = <Item extends Pair>(list: Item[], pairs: Pair[]) =>
  list.filter((item) => !pairs.some(isSame(item)));

/** One new pair comes last, several come first. A pair is listed once. */
export const withPairs = (list: FavoriteSymbol[], added: FavoriteSymbol | FavoriteSymbol[]) => {
  if (Array.isArray(added)) return [...withoutPairs(added, list), ...list];
  return list.some(isSame(added)) ? list : [...list, added];
};

/** The favourites after an action; the same list when it is about something else. */
export const changeFavorites = (
  known: FavoriteSymbol[] | undefined,
  action: Action,
): FavoriteSymbol[] | undefined => {
  const list = known ?? [];
  if (isAction(action, TYPE_ACCOUNT_REFRESH_FAVORITE_SYMBOL)) return action.data.favoriteSymbols;
  if (isAction(action, TYPE_ACCOUNT_ADD_FAVORITE_SYMBOL)) return withPairs(list, action.data);
  if (isAction(action, TYPE_ACCOUNT_REMOVE_FAVORITE_SYMBOL)) return withoutPairs(list, [action.data].flat());
  if (isAction(action, TYPE_ACCOUNT_SET_TOP_FAVORITE_SYMBOL)) {
    const isTop = isSame(action.data);
    return [...list.filter(isTop), ...list.filter((item) => !isTop(item))];
  }
  return known;
};
