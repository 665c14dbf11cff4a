import { useMemo } from 'react';
import type { Paged } from '@/component/list/usePagedList';
import { refreshWalletWorth } from '@/onchain/ownWallet';

/** A list of the wallet's first page: whoever reads it again wants the figures above it anew, too. */
export const useHomeList = <Item>(list: Paged<Item>): Paged<Item> =>
  useMemo(
    () => ({
      ...list,
      refresh: () => Promise.all([list.refresh(), refreshWalletWorth()]),
    }),
    [list],
  );
