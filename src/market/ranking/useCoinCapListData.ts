import { useEffect, useState } from 'react';
import { type CoinCap, getCoinCapList } from './coinCapRequests';

interface State {
  /** Nothing has been answered yet. */
  loading: boolean;
  fetching: boolean;
  list: readonly CoinCap[];
}

const fetchList = (limit: number, update: (change: (last: State) => State) => void) => {
  const end = () => update(({ list }) => ({ loading: false, fetching: false, list }));
  update((last) => ({ ...last, fetching: true }));
  const request = getCoinCapList(limit).subscribe({
    next: (answer) => update(({ list }) => ({ loading: false, fetching: false, list: answer ?? list })),
    error: end,
    complete: end,
  });
  return () => {
    request.unsubscribe();
    update((last) => ({ ...last, fetching: false }));
  };
};

/** The most valuable coins, asked for anew whenever `active` turns on. */
export const useCoinCapListData = (
  active: boolean,
  limit: number,
): [loading: boolean, fetching: boolean, list: readonly CoinCap[]] => {
  const [{ loading, fetching, list }, update] = useState<State>({ loading: true, fetching: false, list: [] });
  useEffect(() => (active ? fetchList(limit, update) : undefined), [active, limit]);
  return [loading, fetching, list];
};
