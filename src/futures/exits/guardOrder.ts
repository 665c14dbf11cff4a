import { firstValueFrom } from 'rxjs';
import { isVirtualSymbol } from '@/futures/account/customAsset';
import { latestOrders } from '@/futures/open/byHand/createFutureOrder';
import { idOf, textOf } from '@/network/answer/fields';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { withTimeout } from '@/network/withTimeout';
import { atPrice, type Exit, type Holding } from './exit';
import { setByHand, type Target } from './setByHand';

/** Milliseconds that a stop waits to be told how much it has to close. */
const waitLimit = 2000;

/** How much an order has ordered. One that was given as an amount of money finds that out by itself: until then it tells 0. */
const orderedBy = async ({ symbol, orderId }: Target): Promise<string | undefined> => {
  const orders = await withTimeout(firstValueFrom(latestOrders(symbol)), waitLimit).catch(() => []);
  const quantity = textOf(orders.find(({ id }) => idOf(id) === orderId)?.qty);
  return Number(quantity) > 0 ? quantity : undefined;
};

/** Sets the take-profit and the stop-loss of an order that was just placed: they close what it opens, and no more. */
export const guardOrder = async (
  target: Target,
  exits: readonly Exit[],
  { holding, isByValue, closing = 0 }: { holding: Holding; isByValue: boolean; closing?: Numeric },
) => {
  const whole = isByValue ? await orderedBy(target) : undefined;
  const opened = whole && new SafeDecimal(whole).minus(closing);
  // The price has risen: so few coins have only closed what was held, and there is nothing to guard.
  if (opened && opened.lessThanOrEqualTo(0)) return [];
  const ordered = opened && opened.toFixed();
  const ends = await setByHand(
    target,
    exits.map((exit) => {
      const sent = atPrice(exit, holding);
      const wanted = exit.quantity ?? ordered ?? sent.quantity;
      // A price that has risen leaves fewer coins than were to be closed.
      const quantity = ordered && wanted ? SafeDecimal.min(wanted, ordered).toFixed() : wanted;
      return { ...sent, quantity };
    }),
  );
  if (ends.some(({ end }) => end === 'accepted') && !isVirtualSymbol(target.symbol))
    getTradeDependencyInstance().report('futures_order_tpsl_place');
  return ends;
};
