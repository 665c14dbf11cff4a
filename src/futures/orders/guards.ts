import { firstValueFrom, map } from 'rxjs';
import type { Exit } from '@/futures/exits/exit';
import { exitsAgain, setByHand } from '@/futures/exits/setByHand';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isSided } from '@/order/terms';
import type { CustomFuturesOrder } from './customOrders';
import type { FutureTriggerOrder } from './triggerOrder';
import { waitingTriggers } from './triggerRequests';

/** The take-profit and the stop-loss of an order that has not filled yet. */
export type Guards = readonly FutureTriggerOrder[];

export const guardsOfOrder = ({ id, symbol }: Pick<CustomFuturesOrder, 'id' | 'symbol'>) =>
  waitingTriggers(symbol).pipe(map((rows) => rows.filter(({ trigger_order_id }) => trigger_order_id === id)));

/** How much is opened, without what only closes. */
export interface Sizes {
  /** By the whole old order. */
  was: Numeric;
  /** By the one in its place. */
  now: Numeric;
  /** By both together: what the old one had filled, and the new one. */
  whole: Numeric;
}

/** What a guard that has stayed with the filled part doesn't close: the order has become larger than it was. */
const beyond = (guard: FutureTriggerOrder, { was, whole }: Sizes): Exit[] =>
  exitsAgain([guard], was, whole).flatMap((exit) => {
    // What closes a whole position closes what came on top, too.
    if (exit.quantity === undefined || guard.amount === undefined) return [];
    const more = new SafeDecimal(exit.quantity).minus(guard.amount);
    return more.greaterThan(0) ? { ...exit, quantity: more.toFixed() } : [];
  });

/**
 * Sets for a new order what went with the old one, and tells what is missing then. What a filled part has taken over to
 * its position stays there, and is set for no more than what came on top. Gives whether all is set.
 */
export const setGuardsAgain = async (guards: Guards, orderId: string, sizes: Sizes): Promise<boolean> => {
  const [first] = guards;
  if (!first) return true;
  const open = await firstValueFrom(waitingTriggers(first.symbol)).catch(() => []);
  const isKept = (guard: FutureTriggerOrder) =>
    open.some(({ trigger_id }) => trigger_id === guard.trigger_id);
  const positionSide = guards.find(isSided)?.position_side ?? 'BOTH';
  const target = { symbol: first.symbol, positionSide, orderId };
  const exits = guards.flatMap((guard) =>
    isKept(guard) ? beyond(guard, sizes) : exitsAgain([guard], sizes.was, sizes.now),
  );
  const ends = await setByHand(target, exits);
  return ends.every(({ end }) => end === 'accepted');
};
