import { usePageActive } from '@/base/activity/usePageActive';
import { useActiveOrderList } from '@/futures/oneClick/orderLists';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** The user's one-click positions in a pair, including pending ones; undefined while loading. */
export const useOneClickPositionsOf = ({ symbol }: Pick<ExchangeSymbol, 'symbol'>) =>
  // `undefined`: both open and pending positions.
  useActiveOrderList(undefined, usePageActive())?.filter(({ base, quote }) => `${base}/${quote}` === symbol);
