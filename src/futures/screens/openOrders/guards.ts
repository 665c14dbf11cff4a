import { firstValueFrom, map } from 'rxjs';
import { checkTriggerPriceError, tpslError } from '../../exit/checkExit';
import { createTPSLOrders, guardAgain } from '../../exit/createTPSLOrder';
import type { CustomFuturesOrder } from '../../exit/customOrders';
import { TPSLUtils } from '../../exit/TPSLUtils';
import type { FutureTriggerOrder } from '../../exit/triggerOrder';
import { waitingTriggers } from '../../exit/triggerRequests';

/** The take-profit and the stop-loss of an order that has not filled yet. */
export type Guards = readonly FutureTriggerOrder[];

export const guardsOfOrder = ({ id, symbol }: Pick<CustomFuturesOrder, 'id' | 'symbol'>) =>
  waitingTriggers(symbol).pipe(map((rows) => rows.filter(({ trigger_order_id }) => trigger_order_id === id)));

/** What guarded the old price may close a position at once that opens at the new one. */
export const checkGuards = (guards: Guards, price: string) => {
  for (const guard of guards) {
    const mode = TPSLUtils.getOrderTPSLMode(guard);
    const { position_side: side, trigger_price: triggerPrice = '0' } = guard;
    if (mode && checkTriggerPriceError({ triggerPrice, curPrice: price, side, mode }))
      throw tpslError('GUARD_UNFIT', { data: { price: triggerPrice } });
  }
};

/**
 * Sets for a new order what went with the old one, and tells what is missing then. What a filled part has taken over to
 * its position stays there. Gives whether all is set.
 */
export const setGuardsAgain = async (guards: Guards, orderId: string): Promise<boolean> => {
  const [first] = guards;
  if (!first) return true;
  const open = await firstValueFrom(waitingTriggers(first.symbol)).catch(() => []);
  const lost = guards.filter(({ trigger_id }) => !open.some((other) => other.trigger_id === trigger_id));
  const ends = await createTPSLOrders(lost.flatMap((guard) => guardAgain(guard, { orderId })));
  return ends.every(({ end }) => end === 'accepted');
};
