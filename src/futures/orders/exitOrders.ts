import { firstValueFrom, map } from 'rxjs';
import type { ChangeOutcome } from '@/change/reportOutcome';
import type { Exit } from '@/futures/exits/exit';
import { exitsForReplacement, type RepeatableStep, setManualExits } from '@/futures/exits/setManualExits';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { hasKnownSides } from '@/order/terms';
import type { CustomFuturesOrder } from './customOrders';
import type { FutureTriggerOrder } from './triggerOrder';
import { queryPendingTriggers } from './triggerRequests';

/** Take-profit and stop-loss of an order that is not filled yet. */
export type ExitOrders = readonly FutureTriggerOrder[];

export const exitsOfOrder = ({ id, symbol }: Pick<CustomFuturesOrder, 'id' | 'symbol'>) =>
  queryPendingTriggers(symbol).pipe(
    map((rows) => rows.filter(({ trigger_order_id }) => trigger_order_id === id)),
  );

/** Quantities that open a position, without parts that only close one. */
export interface Sizes {
  /** Quantity of the old order, including its filled part. */
  was: Numeric;
  /** Quantity of the new order. */
  now: Numeric;
  /** Filled part of the old order and quantity of the new one together. */
  whole: Numeric;
}

/** Exit for the additional quantity, if the edited order is larger. None if the existing exit closes only a part of the order. */
const additionalExit = (exitOrder: FutureTriggerOrder, { was, whole }: Sizes): Exit[] =>
  // Exits of the whole old order are enlarged to the new quantity, the others keep theirs.
  exitsForReplacement([exitOrder], was, whole).flatMap((exit) => {
    // Without a quantity, the existing exit closes the whole position anyway.
    if (exit.quantity === undefined || exitOrder.amount === undefined) return [];
    const additionalQuantity = new SafeDecimal(exit.quantity).minus(exitOrder.amount);
    return additionalQuantity.greaterThan(0) ? { ...exit, quantity: additionalQuantity.toFixed() } : [];
  });

/**
 * Sets the exits of a cancelled order for the one that replaces it, and reports what is missing. Exits that have moved to the
 * position of a filled part stay there, and are set for the additional quantity only. `step` stores which exits are set, to skip
 * them after a restart.
 */
export const recreateExits = async (
  exitOrders: ExitOrders,
  orderId: string,
  sizes: Sizes,
  step?: RepeatableStep,
): Promise<ChangeOutcome[]> => {
  const [first] = exitOrders;
  if (!first) return [];
  // If this request fails, all exits are set for the new order, even if they still exist for a position.
  const open = await firstValueFrom(queryPendingTriggers(first.symbol)).catch(() => []);
  // The old order is cancelled by now. An exit that is still open belongs to the position of its filled part.
  const isStillOpen = (exitOrder: FutureTriggerOrder) =>
    open.some(({ trigger_id }) => trigger_id === exitOrder.trigger_id);
  // `BOTH` is the side in one-way mode.
  const positionSide = exitOrders.find(hasKnownSides)?.position_side ?? 'BOTH';
  const target = { symbol: first.symbol, positionSide, orderId };
  const exits = exitOrders.flatMap((exitOrder) =>
    isStillOpen(exitOrder)
      ? additionalExit(exitOrder, sizes)
      : exitsForReplacement([exitOrder], sizes.was, sizes.now),
  );
  // `undefined`: missing exits are reported by default, with a button to try again.
  return setManualExits(target, exits, undefined, { step });
};
