import { hasPosition } from '../../oneClick/figures';
import { usePageActive } from '@/base/activity/usePageActive';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { useActiveOrderList } from '../../oneClick/orderLists';

/** The one-click positions that the user holds in a pair; nothing until they are known. */
export const useOneClickOf = ({ symbol }: Pick<ExchangeSymbol, 'symbol'>) =>
  useActiveOrderList(undefined, usePageActive())?.filter(
    (order) => `${order.base}/${order.quote}` === symbol && hasPosition(order),
  );
