import { $st } from '@/base/texts/translate';
import { isPriceStop } from '@/base/trade/orderTypes';
import { isPositive } from '@/bot/isPositive';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

// Rules of the form that adds margin to a futures grid, or withdraws it. `margin.ts` sends the change.

interface MarginForm {
  isDeposit: boolean;
  amount: string;
  /** Maximum amount. Undefined while loading, which accepts any amount. */
  avail?: Numeric;
  /** Displayed coin of the amount, and its decimals. */
  unit: string;
  precision: number;
  /** Minimum deposit, only for payments in another coin than the grid's. */
  minAmount?: Numeric;
}

const invalid = (errorMessage: string) => ({ result: false, errorMessage });

/** Validates a margin change. An empty field is invalid, but has no error text. */
export const checkMarginAmount = (form: MarginForm): { result: boolean; errorMessage: string } => {
  const { isDeposit, amount, avail, unit, precision, minAmount } = form;
  if (!amount) return invalid('');
  if (!isPositive(amount)) return invalid($st('please_input_dw_margin'));
  if (isDeposit && minAmount !== undefined && new SafeDecimal(amount).lessThan(minAmount))
    return invalid($st('grid_futures_min_deposite_error', { minAmount: String(minAmount) }));
  const maximum = new SafeDecimal(orNaN(avail));
  // False while the maximum is `NaN`.
  const exceedsMaximum = maximum.lessThan(amount);
  if (!exceedsMaximum) return { result: true, errorMessage: '' };
  // In the texts, `coin` is the maximum, and `quote` its unit.
  const coin = maximum.toDecimalPlaces(precision, SafeDecimal.ROUND_DOWN).toFixed();
  return invalid(
    $st(isDeposit ? 'grid_margin_deposit_not_enough' : 'grid_margin_withdrawn_not_enough', {
      coin,
      quote: unit,
    }),
  );
};

type Stops = Pick<
  FuturesGridOrder,
  'loss_stop_type' | 'stop' | 'stopHigh' | 'loss_stop_limit_price' | 'loss_stop_limit_high_price'
>;

/** Whether to show the stop-loss: withdrawing margin moves the liquidation price closer to it. */
export const stopLossRow = (grid: Stops, isDeposit: boolean) => {
  const { loss_stop_type, stop, stopHigh, loss_stop_limit_price, loss_stop_limit_high_price } = grid;
  const hasLower = stop > 0 || loss_stop_limit_price > 0;
  const hasUpper = stopHigh > 0 || loss_stop_limit_high_price > 0;
  const showStopLoss = !isDeposit && isPriceStop(loss_stop_type) && (hasLower || hasUpper);
  return {
    showStopLoss,
    /** Height of the stops in pixels. Not used by any page at present. */
    stopLossHeight: showStopLoss ? (hasLower ? 36 : 0) + (hasUpper ? 18 : 0) : 0,
  };
};
