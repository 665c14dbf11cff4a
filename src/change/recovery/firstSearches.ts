import { userChange$ } from '@/network/user/userChange';
import type { ResultSearch } from './search';

// Some searches find the result of a request by a difference to the state before it, such as a higher margin. When the user repeats
// the change after a lost response, the state may already include the first attempt, so a new search would find no difference.
// Retries therefore use the search of the first attempt, which is kept here.

/** By request id. */
const firstSearches = new Map<string, ResultSearch<unknown>>();
userChange$.subscribe(() => firstSearches.clear());

/** Called when the outcome of a request stays unknown. Keeps the search of the first attempt. */
export const saveResultSearch = (id: string, search: ResultSearch<unknown>): void => {
  if (!firstSearches.has(id)) firstSearches.set(id, search);
};

/** For retries: the kept search, or else `search`. Both find the same request, so their results have the same type. */
export const firstSearchOf = <Reply>(id: string, search: ResultSearch<Reply>): ResultSearch<Reply> =>
  (firstSearches.get(id) as ResultSearch<Reply> | undefined) ?? search;
