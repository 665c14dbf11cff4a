import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import type { ReceivedSides } from '@/order/terms';
import type { TriggerType } from '@/order/triggerTerms';
import type { ExitMode } from './exit';
import { exitModes } from './exitModes';

/** `side`: direction of the position. Take-profits of long positions and stop-losses of short ones wait for a higher price. */
const getTriggerType = (mode: ExitMode, side: ReceivedSides['position_side']): TriggerType =>
  exitModes[mode].takesProfit === (side === 'LONG') ? 'GREATER_EQUAL' : 'LESS_EQUAL';

/** Expects a take-profit or stop-loss, not a trailing stop. Undefined for orders that open a position (`BOTH`). */
const getOrderTPSLMode = ({
  position_side,
  trigger_type,
}: Pick<FutureTriggerOrder, 'position_side' | 'trigger_type'>): ExitMode | undefined =>
  position_side === 'BOTH' || position_side === 'unknown'
    ? undefined
    : (['tp', 'sl'] as const).find((mode) => getTriggerType(mode, position_side) === trigger_type);

/**
 * Kind of an exit order. Undefined for orders that open a position, and for those with unknown values, which may still close it
 * and can only be cancelled.
 */
export const exitKindOf = (
  order: Pick<FutureTriggerOrder, 'position_side' | 'trigger_type' | 'callback_type'>,
): ExitMode | 'trailingStop' | undefined => {
  // Only trailing stops have a callback type.
  if (order.callback_type === undefined) return getOrderTPSLMode(order);
  return order.callback_type === 'unknown' || order.trigger_type === 'unknown' ? undefined : 'trailingStop';
};

/** Distinguishes take-profits and stop-losses among trigger orders. */
export const TPSLUtils = { getTriggerType, getOrderTPSLMode };
