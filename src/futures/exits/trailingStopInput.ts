import { CalculateUtils } from '@/futures/account/CalculateUtils';
import type { FuturesPosition } from '@/futures/account/customAsset';
import type { TriggerRequest } from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';
import type { TriggerCallBackType } from '@/order/triggerTerms';

// The form of a trailing stop. It follows the price, and closes the position when the price has moved back by the "callback".

/** Validation errors. The text id of each is "track_" and its name. */
export const TrackErrorType = stringEnum(
  'no_market_price',
  // The distance or rate is missing, negative, or so large that the stop of a long position could never close.
  'input_callback_range',
  'input_callback_rate',
  'input_callback_eq_0',
  'input_callback_gt_100',
  // A rate that is rounded to 0 for the request.
  'input_callback_value_eq_0',
  // The activation price has to be above the latest price for a long position, and below it for a short one.
  'active_price_lt_latest',
  'active_price_gt_latest',
);
export type TrackErrorType = keyof typeof TrackErrorType;

export interface TrailingStopInput {
  callbackType: TriggerCallBackType;
  /** As typed: a distance in the price, or a rate in percent. */
  callbackValue: string;
  /** Whether the stop starts at an activation price. */
  toggleActivation?: boolean;
  activationPrice?: string;
}

/** Converts the input for the request. Rates are sent as fractions with three decimals. */
export const getCallbackValue = (type: TriggerCallBackType, value: string): string =>
  type === 'CALLBACK_RATE' ? new SafeDecimal(value).div(100).toDecimalPlaces(3).toFixed() : value;

/** Form values of an existing trailing stop, or an empty form. */
export const toTrailingStopInput = (currentStop?: FutureTriggerOrder): TrailingStopInput => {
  const { callback_type, callback_value: value = '' } = currentStop ?? {};
  const callbackType = callback_type === 'CALLBACK_RATE' ? callback_type : 'CALLBACK_RANGE';
  // While "WAITING", the price has not reached the activation price. An active stop needs none.
  const isWaiting = currentStop?.origin_order_state === 'WAITING';
  return {
    callbackType,
    callbackValue:
      value && callbackType === 'CALLBACK_RATE'
        ? new SafeDecimal(value).times(100).toDecimalPlaces(1).toFixed()
        : value,
    ...(isWaiting && { toggleActivation: true, activationPrice: currentStop?.activation_price }),
  };
};

type Side = Pick<FuturesPosition, 'position_side'>;

/**
 * Price at which an existing stop would close. The server doesn't report each new best price, so the latest price counts, too.
 * Undefined if a value is missing.
 */
export const closePriceOfStop = (
  stop: FutureTriggerOrder,
  { position_side }: Side,
  latestPrice?: Numeric,
): SafeDecimal | undefined => {
  const { trigger_id, trailing_peak } = stop;
  const bestPrice =
    trailing_peak && latestPrice
      ? SafeDecimal[position_side === 'LONG' ? 'max' : 'min'](trailing_peak, latestPrice)
      : trailing_peak;
  return CalculateUtils.getTrackClosePrice({
    ...toTrailingStopInput(stop),
    position_side,
    order: { trigger_id, trailing_peak: bestPrice },
  });
};

/** Returns the first error of the form. Undefined if it is valid. */
export const checkTrailingStop = (
  form: TrailingStopInput,
  { position_side }: Side,
  latestPrice?: Numeric,
): TrackErrorType | undefined => {
  const latest = new SafeDecimal(orNaN(latestPrice));
  if (!latest.greaterThan(0)) return 'no_market_price';
  const isRate = form.callbackType === 'CALLBACK_RATE';
  const isLong = position_side === 'LONG';
  const value = new SafeDecimal(form.callbackValue);
  if (form.callbackValue === '' || value.lessThan(0))
    return isRate ? 'input_callback_rate' : 'input_callback_range';
  if (value.isZero()) return 'input_callback_eq_0';
  if (isRate && value.greaterThan(100)) return 'input_callback_gt_100';
  // A tiny rate is rounded to 0 for the request.
  if (new SafeDecimal(getCallbackValue(form.callbackType, form.callbackValue)).isZero())
    return 'input_callback_value_eq_0';

  // An empty price counts as 0, which is invalid for both sides.
  const activation = new SafeDecimal(form.activationPrice ?? '');
  if (form.toggleActivation && isLong && activation.lessThanOrEqualTo(latest))
    return 'active_price_lt_latest';
  if (form.toggleActivation && !isLong && (activation.isZero() || activation.greaterThanOrEqualTo(latest)))
    return 'active_price_gt_latest';
  // A stop at 0 or below never closes a long position.
  const startPrice = form.toggleActivation ? activation : latest;
  if (isLong && value.greaterThanOrEqualTo(isRate ? 100 : startPrice))
    return isRate ? 'input_callback_rate' : 'input_callback_range';
  return undefined;
};

export const trailingStopRequestOf = (
  form: TrailingStopInput,
  { symbol, position_id, position_side }: Pick<FuturesPosition, 'symbol' | 'position_id' | 'position_side'>,
): TriggerRequest => ({
  symbol,
  type: 'CLOSE',
  side: position_side === 'LONG' ? 'SELL' : 'BUY',
  position_side,
  trigger_position_id: position_id,
  trigger_type: position_side === 'LONG' ? 'TRAILING_UP_BACK' : 'TRAILING_DOWN_REV',
  trigger_price_type: 'LASTPRICE',
  callback_type: form.callbackType,
  callback_value: getCallbackValue(form.callbackType, form.callbackValue),
  activation_price: form.toggleActivation ? form.activationPrice : undefined,
});
