import type { ToldSides } from '@/order/terms';
import type { TriggerType } from '@/order/triggerTerms';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import type { ExitMode } from './exit';

const getTriggerType = (mode: ExitMode, side: ToldSides['position_side']): TriggerType =>
  (mode === 'tp') === (side === 'LONG') ? 'GREATER_EQUAL' : 'LESS_EQUAL';

/** Nothing for orders that neither take a profit nor stop a loss, such as trailing stops. */
const getOrderTPSLMode = ({
  position_side,
  trigger_type,
}: Pick<FutureTriggerOrder, 'position_side' | 'trigger_type'>): ExitMode | undefined =>
  position_side === 'BOTH' || position_side === 'unknown'
    ? undefined
    : (['tp', 'sl'] as const).find((mode) => getTriggerType(mode, position_side) === trigger_type);

/** Which orders that wait for a price are take-profits and stop-losses. */
export const TPSLUtils = { getTriggerType, getOrderTPSLMode };
