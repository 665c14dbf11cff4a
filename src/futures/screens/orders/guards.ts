import { firstValueFrom, map } from 'rxjs';
import { exitsAgain, setByHand } from '../../exits/setByHand';
import type { CustomFuturesOrder } from '../../orders/customOrders';
import type { FutureTriggerOrder } from '../../orders/triggerOrder';
import { waitingTriggers } from '../../orders/triggerRequests';
import { isSided } from '../../terms/orders';

/** The take-profit and the stop-loss of an order that has not filled yet. */
export type Guards = readonly FutureTriggerOrder[];

export const guardsOfOrder = ({ id, symbol }: Pick<CustomFuturesOrder, 'id' | 'symbol'>) =>
  waitingTriggers(symbol).pipe(map((rows) => rows.filter(({ trigger_order_id }) => trigger_order_id === id)));

/**
 * Sets for a new order what went with the old one, and tells what is missing then. What a filled part has taken over to
 * its position stays there. Gives whether all is set.
 */
export const setGuardsAgain = async (
  guards: Guards,
  orderId: string,
  { was, now }: { was: string; now: string },
): Promise<boolean> => {
  const [first] = guards;
  if (!first) return true;
  const open = await firstValueFrom(waitingTriggers(first.symbol)).catch(() => []);
  const lost = guards.filter(({ trigger_id }) => !open.some((other) => other.trigger_id === trigger_id));
  const positionSide = guards.find(isSided)?.position_side ?? 'BOTH';
  const target = { symbol: first.symbol, positionSide, orderId };
  const ends = await setByHand(target, exitsAgain(lost, was, now));
  return ends.every(({ end }) => end === 'accepted');
};
