import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import type { ReceivedSides } from '@/order/terms';
import type { TriggerType } from '@/order/triggerTerms';
import type { ExitMode } from './exit';

const getTriggerType = (mode: ExitMode, side: ReceivedSides['position_side']): TriggerType =>
  (mode === 'tp') === (side === 'LONG') ? 'GREATER_EQUAL' : 'LESS_EQUAL';

/** Nothing for orders that neither take a profit nor stop a loss, such as trailing stops. */
const getOrderTPSLMode = ({
  position_side,
  trigger_type,
}: Pick<FutureTriggerOrder, 'position_side' | 'trigger_type'>): ExitMode | undefined =>
  position_side === 'BOTH' || position_side === 'unknown'
    ? undefined
    : (['tp', 'sl'] as const).find((mode) => getTriggerType(mode, position_side) === trigger_type);

/**
 * What a guard does for its position. Nothing where that is told by words that nobody knows: it may end the position all the
 * same, and can only be taken back.
 */
export const guardKindOf = (
  order: Pick<FutureTriggerOrder, 'position_side' | 'trigger_type' | 'callback_type'>,
): ExitMode | 'track' | undefined => {
  if (order.callback_type === undefined) return getOrderTPSLMode(order);
  return order.callback_type === 'unknown' || order.trigger_type === 'unknown' ? undefined : 'track';
};

/** Which orders that wait for a price are take-profits and stop-losses. */
export const TPSLUtils = { getTriggerType, getOrderTPSLMode };
