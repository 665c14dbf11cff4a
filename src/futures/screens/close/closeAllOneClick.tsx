import { firstValueFrom } from 'rxjs';
import { closeEach } from '@/futures/close/closeEach';
import { closeOneClick } from '@/futures/close/closeOneClick';
import { oneClickCloseResult } from '@/futures/close/closeResult';
import { isNotFullFilledOrder, openQuantityOf } from '@/futures/oneClick/figures';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import type { OneClickOrder } from '@/futures/oneClick/OneClickOrder';
import { oppositeOf } from '@/order/terms';
import { closeAll } from './closeAll';
import { ClosedTotals } from './ClosedTotals';

export const allOneClickLockKey = 'oneClick/positions/all';

/** Closes all listed one-click positions at the market price, after a confirmation with their totals. */
export const closeAllOneClick = (positions: readonly OneClickOrder[]) =>
  closeAll({
    lockKey: allOneClickLockKey,
    positions,
    idOf: ({ hm_order_id }) => hm_order_id,
    totals: (
      <ClosedTotals
        positions={positions.map((order) => ({
          symbol: `${order.base}/${order.quote}`,
          isLong: order.isSideUnknown ? undefined : order.sideForUI === 'BUY',
          quantity: openQuantityOf(order).abs(),
          resultOf: (closing) => oneClickCloseResult(order, closing),
        }))}
      />
    ),
    // The displayed pair. Orders need the traded one, which differs for coin-margined pairs.
    pairOf: ({ symbolForUI: { base, quote } }) => `${base}/${quote}`,
    orderOf: (order) => ({
      symbol: `${order.base}/${order.quote}`,
      side: oppositeOf(order.side),
      quantity: openQuantityOf(order).abs().toFixed(),
    }),
    // Positions that are still being filled can grow while the user confirms.
    fetchGrowing: async () => positions.filter(isNotFullFilledOrder).map(({ hm_order_id }) => hm_order_id),
    readOpen: () => firstValueFrom(OneClickAPI.getActiveOrders()),
    // `closeAll` reports all outcomes together, so the single ones are ignored here.
    close: (openPositions) => closeEach(openPositions, (order) => closeOneClick(order, () => {})),
  });
