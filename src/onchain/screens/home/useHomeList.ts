import { useMemo } from 'react';
import type { PagedListState } from '@/component/list/usePagedList';
import { refreshWalletValue } from '@/onchain/ownWallet';

/** Makes a refresh of the list also reload the balance above it. */
export const useHomeList = <Item>(list: PagedListState<Item>): PagedListState<Item> =>
  useMemo(
    () => ({
      ...list,
      refresh: () => Promise.all([list.refresh(), refreshWalletValue()]),
    }),
    [list],
  );
