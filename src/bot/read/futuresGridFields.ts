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
import { gridFields, stopTypeFields } from './gridFields';

// The server has the same names in snake case, unless an argument says otherwise: `stopHigh` is its `loss_stop_high`.
//
// Use `numberOrZero` for values that the server omits if there are none, such as a stop-loss that isn't set. If another number is
// missing, it is unknown: use `numberOrNaN`.

/** Reads the fields of a futures grid as the server sends them. `convertFuturesGrid` adds the displayed prices. */
export const convertFuturesGridFields = defineRecord({
  // Fields of all grids, among them `stop` (stop-loss), `trailing` (take-profit, despite its name) and `condition` (trigger price).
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
  // Despite its name, the break-even price of the position.
  ...numbersOrNaN('avgOpenPrice'),
  // Margin without the unrealized profit.
  ...numbersOrNaN('margin_balance'),
  // Part of the position that a reached stop has closed so far.
  ...numbersOrNaN('closed_base_amount'),
  // What the grid received for its position when it closed, and its balance before.
  ...numbersOrNaN('quote_amount_sell', 'quote_amount_before_sell'),
  // Balance that the grid released when it closed. Only some grids also release dollars.
  ...numbersOrNaN('unlock_quote_amount'),
  ...numbersOrZero('unlock_usdt_amount'),
  // Dollar prices of the quote coin, at the start and at the end.
  ...numbersOrZero('openQuotePrice', 'closed_quote_price'),
  // Average price of the first position.
  ...numbersOrZero('openInitPrice'),
  // Maximum price deviation when the grid closes its position, as a fraction.
  ...numbersOrZero('close_slippage'),
  // Limit prices of the orders that close the grid at a stop.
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
  // Source of the investment if it isn't the user's own money, such as a bonus.
  ...texts('investment_from'),
  // Coins in which the investment was paid, and in which the user entered it.
  ...texts('invest_coin', 'ui_invest_coin'),
  // Type of the order that closes the grid at a stop, and the coin that is paid out then.
  ...texts('close_order_type', 'profit_stop_sell_model', 'loss_stop_sell_model'),
  // `tpsl_close_pending`: a reached stop is closing the position. `locked_order`: the user can't withdraw the coins before
  // `lock_end_time`.
  ...booleanFields('tpsl_close_pending', 'locked_order'),
  lock_end_time: time(),
  // 0 until the app calculates them from the other fields and the current price.
  ...calculatedLaterFields('total_profit_percentage', 'grid_profit_percentage'),
  /** Fraction of a copy's profit that the leader receives. */
  share_ratio: text(),
});
