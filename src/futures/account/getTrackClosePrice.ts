import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import type { ReceivedSides } from '@/order/terms';
import type { TriggerCallBackType } from '@/order/triggerTerms';

interface TrailingStop {
  position_side: ReceivedSides['position_side'];
  /** Whether the stop starts at an activation price. */
  toggleActivation?: boolean;
  activationPrice?: Numeric;
  callbackType: TriggerCallBackType;
  /** In percent for `CALLBACK_RATE`, otherwise a price difference. */
  callbackValue?: Numeric;
  /** The existing order when editing. */
  order?: { trigger_id?: string; trailing_peak?: Numeric };
  latestPrice?: Numeric;
}

/** Price at which a trailing stop would close the position if the price turned now. Undefined if a value is missing or 0. */
export const getTrackClosePrice = ({
  position_side,
  toggleActivation,
  activationPrice,
  callbackType,
  callbackValue,
  order,
  latestPrice,
}: TrailingStop): SafeDecimal | undefined => {
  // An existing stop follows its best price so far, a new one starts at the latest price.
  const currentPrice = order?.trigger_id ? order.trailing_peak : latestPrice;
  const startPrice = new SafeDecimal((toggleActivation ? activationPrice : currentPrice) ?? 0);
  // Long positions close below the start price, short ones above it.
  const callback = new SafeDecimal(callbackValue ?? 0).times(position_side === 'LONG' ? 1 : -1);
  if (startPrice.isZero() || callback.isZero()) return undefined;
  const priceDifference = callbackType === 'CALLBACK_RATE' ? startPrice.times(callback).div(100) : callback;
  return startPrice.minus(priceDifference);
};
