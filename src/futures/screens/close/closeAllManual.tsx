import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import type { FuturesPosition } from '@/futures/account/customAsset';
import { customAssets, refreshAccountDetail } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { FutureOrdersCloseAllPositions } from '@/futures/close/closeEach';
import { closeOrderRequest } from '@/futures/close/closeOrderRequest';
import { manualCloseResult } from '@/futures/close/closeResult';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { closeAll } from './closeAll';
import { ClosedTotals } from './ClosedTotals';
import { useRealizedProfits } from './useRealizedProfits';

export const allManualLockKey = 'futures/positions/all';

/** Totals of the positions, for the confirmation. They stay as they were when the user pressed the button. */
const Totals = ({ positions }: { positions: readonly FuturesPosition[] }) => {
  const realizedProfitOf = useRealizedProfits(positions);
  return (
    <ClosedTotals
      positions={positions.map((position) => ({
        symbol: position.symbol,
        isLong: position.position_side === 'unknown' ? undefined : position.position_side === 'LONG',
        quantity: new SafeDecimal(position.positionQuantity).abs(),
        resultOf: (closing) => manualCloseResult(position, closing, realizedProfitOf(position)),
      }))}
    />
  );
};

/** Closes the listed manual positions, after a confirmation. For one-click positions, see `closeAllOneClick`. */
export const closeAllManual = async (positions: readonly FuturesPosition[]) => {
  // Each order needs a quantity. If only some sizes are unknown, those positions are reported as still open.
  if (positions.every(({ positionQuantity }) => Number.isNaN(Number(positionQuantity)))) {
    refreshAccountDetail();
    toast($st('error_code_FIGURE_UNKNOWN'));
    return;
  }
  await closeAll({
    lockKey: allManualLockKey,
    positions,
    idOf: ({ position_id }) => position_id,
    pairOf: ({ symbol }) => symbol,
    orderOf: (position) => {
      const { symbol, side, qty } = closeOrderRequest(position);
      return { symbol, side, quantity: qty };
    },
    totals: <Totals positions={positions} />,
    // Positions that the user's own open orders may enlarge until they are closed. `closeAll` accepts that they have grown.
    fetchGrowing: async () => {
      const { rows: orders } = await firstValueFrom(getActiveOrders());
      const canGrow = (position: FuturesPosition) => {
        const { side: closingSide } = closeOrderRequest(position);
        return orders.some(({ symbol, side }) => symbol === position.symbol && side !== closingSide);
      };
      return positions.filter(canGrow).map(({ position_id }) => position_id);
    },
    readOpen: async () => {
      await refetchAccount();
      // Includes demo positions, as the list shows them, too.
      return Object.values(customAssets.read()?.positionIdMap ?? {}).flatMap((position) => position ?? []);
    },
    close: async (openPositions) => {
      const outcome = await FutureOrdersCloseAllPositions(openPositions);
      await refetchAccount();
      return outcome;
    },
  });
};
