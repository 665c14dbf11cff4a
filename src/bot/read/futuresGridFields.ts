import {
  booleanFields,
  calculatedLaterFields,
  defineRecord,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  numbersOrZero,
  optionalAmount,
  text,
  texts,
  time,
  totalSinceStart,
} from '@/network/answer/fields';
import { gridFields, stopTypeFields } from './spotGridRecord';

// The server has the same names in snake case, unless an argument says otherwise: `stopHigh` is its `loss_stop_high`.
/** Reads the fields of a futures grid as the server sends them. `convertFuturesGrid` adds the displayed prices. */
export const convertFuturesGridFields = defineRecord({
  // Fields of all grids, among them `stop` (stop-loss), `trailing` (take-profit) and `condition` (trigger price).
  ...gridFields,
  /** Upper stop-loss of a neutral grid. */
  stopHigh: numberOrZero('loss_stop_high'),
  /** Price of the pair when the grid started. */
  initPrice: numberOrNaN('open_price'),
  /** Same as `quote_investment`. */
  initQuoteAmount: numberOrNaN('quote_investment'),
  /** Delays in seconds. */
  lossStopDelay: optionalAmount(),
  profitStopDelay: optionalAmount(),
  ...stopTypeFields,
  ...numbersOrNaN('quote_investment', 'extra_margin'),
  // Average entry price of the position.
  ...numbersOrNaN('position_open_price'),
  // The investment in dollars, at the time of payment.
  ...numbersOrNaN('usdt_investment'),
  // Negative for shorts.
  ...numbersOrNaN('position'),
  // Break-even price.
  ...numbersOrNaN('avgOpenPrice'),
  // Margin without the unrealized profit.
  ...numbersOrNaN('margin_balance'),
  // Part of the position that a reached stop has closed so far.
  ...numbersOrNaN('closed_base_amount'),
  ...numbersOrNaN('quote_amount_sell', 'quote_amount_before_sell'),
  // Funds that the grid released when it closed.
  ...numbersOrNaN('unlock_quote_amount'),
  ...numbersOrZero('unlock_usdt_amount'),
  // Dollar prices of the quote coin, at the start and at the end.
  ...numbersOrZero('openQuotePrice', 'closed_quote_price'),
  ...numbersOrZero('openInitPrice', 'close_slippage'),
  ...numbersOrZero('loss_stop_limit_price', 'loss_stop_limit_high_price', 'profit_stop_limit_price'),
  // Prices at which the grid pauses.
  ...numbersOrZero('trigger_pause_price_up', 'trigger_pause_price_down'),
  // Limits up to which the range of the grid follows the price.
  ...numbersOrZero('moving_top', 'moving_bottom'),
  /** Total profit that was reinvested, before a leader's share. Negative if losses have reduced the investment. */
  profitReinvest: totalSinceStart(),
  /** Profit that was paid out when the position was reduced. Negative for losses. */
  profit_reduce: totalSinceStart(),
  // 0 means that the grid can't be liquidated; missing if unknown.
  ...texts('estimate_liquidation_price_up', 'estimate_liquidation_price_down'),
  ...texts(
    'close_order_type',
    'investment_from',
    'invest_coin',
    'ui_invest_coin',
    'profit_stop_sell_model',
    'loss_stop_sell_model',
  ),
  // `locked_order`: the user can't withdraw the coins before `lock_end_time`.
  ...booleanFields('tpsl_close_pending', 'locked_order'),
  lock_end_time: time(),
  // 0 until the app calculates them from the other fields and the current price.
  ...calculatedLaterFields('total_profit_percentage', 'grid_profit_percentage'),
  share_ratio: text(),
});
