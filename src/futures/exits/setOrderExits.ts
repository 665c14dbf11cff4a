import { firstValueFrom } from 'rxjs';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { latestOrders } from '@/futures/open/manual/createFutureOrder';
import { toOptionalId, toOptionalText } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { type Exit, type Holding, toPriceExit } from './exit';
import { type ExitTarget, type RepeatableStep, setManualExits } from './setManualExits';

/** Milliseconds to wait for the quantity of the order. */
const waitLimit = 2000;

/** An exit with its price, as it was when the order was submitted. Plain data, so that it can be stored. */
export interface PricedExit extends Exit {
  /** The user chose no quantity: it closes all that the order opens. `quantity` is an estimate then. */
  closesAll: boolean;
}

export const pricedExit = (exit: Exit, holding: Holding): PricedExit => ({
  ...toPriceExit(exit, holding),
  closesAll: exit.quantity === undefined,
});

/** Quantity of an order that was placed by value. Undefined until the exchange has calculated it: it returns 0 until then. */
const fetchOrderQuantity = async ({ symbol, orderId }: ExitTarget): Promise<string | undefined> => {
  const orders = await withTimeout(firstValueFrom(latestOrders(symbol)), waitLimit).catch(() => []);
  const quantity = toOptionalText(orders.find(({ id }) => toOptionalId(id) === orderId)?.qty);
  return Number(quantity) > 0 ? quantity : undefined;
};

export interface ProtectedOrder {
  exits: readonly PricedExit[];
  /** The order was placed by value, so that its quantity follows the price. */
  isByValue: boolean;
  /** Quantity with which the order closes an opposite position. */
  closing?: Numeric;
}

/**
 * Sets the take-profit and stop-loss of an order. They close no more than it opens. `step` skips those that were set before a
 * restart.
 */
export const setOrderExits = async (
  target: ExitTarget,
  { exits, isByValue, closing = 0 }: ProtectedOrder,
  step?: RepeatableStep,
) => {
  // The quantity of all other orders was known when they were submitted, so that their exits already fit it.
  const orderQuantity = isByValue ? await fetchOrderQuantity(target) : undefined;
  const openingQuantity = orderQuantity && new SafeDecimal(orderQuantity).minus(closing);
  // The price has risen, so that the order has only closed the opposite position.
  if (openingQuantity && openingQuantity.lessThanOrEqualTo(0)) return [];
  const maxQuantity = openingQuantity && openingQuantity.toFixed();
  const outcomes = await setManualExits(
    target,
    exits.map(({ closesAll, ...exit }) => {
      const requestedQuantity = closesAll && maxQuantity ? maxQuantity : exit.quantity;
      // The order can have opened less than the user wanted to close.
      const quantity =
        maxQuantity && requestedQuantity
          ? SafeDecimal.min(requestedQuantity, maxQuantity).toFixed()
          : requestedQuantity;
      return { ...exit, quantity };
    }),
    // Missing exits are reported by default, with a button to try again.
    undefined,
    { step },
  );
  // Virtual symbols use the demo currency, and aren't reported.
  if (outcomes.some(({ status }) => status === 'accepted') && !isVirtualSymbol(target.symbol))
    getTradeDependencyInstance().report('futures_order_tpsl_place');
  return outcomes;
};
