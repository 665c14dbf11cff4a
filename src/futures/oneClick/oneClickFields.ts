import { defineRecord, type Field, flag, optional, texts, toOptionalText } from '@/network/answer/fields';

// Server fields of a one-click position: a futures position that the server manages as one order.

/** Sum of margin transfers. The server omits it if there was no transfer, or sends 0. */
const optionalSum: Field<string | undefined> = {
  read: (value) => (Number(value) === 0 ? undefined : toOptionalText(value)),
};

/** Reads the fields that need no conversion. `OneClickOrder` adds all others. */
export const readOneClickFields = defineRecord({
  ...texts(
    /** How the position was opened: a `OneClickOrderMode`. */
    'mode',
    /** Limit or trigger price of the opening, depending on `mode`. */
    'price',
    'leverage',
    /** Invested amount, without later margin transfers. */
    'quote_invest',
    /** Set if the exchange provides the funds, for prop trading. */
    'investment_from',
    /** Set if an order book level sets the price: see `bboTiers`. */
    'tag',
    'bbo_param',
    /** For copied positions: "copy_trade" if the leader gets a share of the profit, and that share: 0.1 is 10 %. */
    'copy_type',
    'share_ratio',
  ),
  /** Margin added and withdrawn since the opening. */
  transfer_in: optionalSum,
  transfer_out: optionalSum,
  /** A bonus of the exchange paid the investment. */
  is_bonus: flag(),
  bbo_same_side: flag(),
  ...texts(
    /** Current balance of the order: the investment less fees, plus the profit of closed parts. */
    'quote_amount',
    /** Quantities bought (positive) and sold (negative). Their sum is the position. */
    'qty_long',
    'qty_short',
    /** Amounts paid for purchases (negative) and received for sales (positive). */
    'amount_long',
    'amount_short',
    /** Average opening price of an open position, and of an ended one. */
    'active_position_avg_price',
    'history_position_avg_price',
    /** Counts as invested when the profit of an ended position is calculated. */
    'bonus_fee',
    /** Liquidation price. 0 or less if the position can't be liquidated. */
    'maint_price',
    /** Size of the position, also positive for short ones. */
    'position_qty',
    'position_id',
    /** How far the opening order is filled: Waiting, PartialFilled or Filled. */
    'limit_order_status',
    /** Why the position ended, such as TAKEOVER after a liquidation. */
    'reason_by',
    /** Maximum slippage of the market order in progress, as a fraction of the price. */
    'slippage',
    /** Step of a market order in progress: see `marketStepOf`. */
    'sub_state',
    /** Value of the opening that is not filled yet. */
    'open_position_remain_quote_amount',
    /** Profit already paid to the leader. */
    'given_share_profit',
    'note',
  ),
  is_waiting_trigger: optional(flag()),
  is_waiting_limit: optional(flag()),
  /** The position has ended, but its final profit is not known yet. */
  is_settling: optional(flag()),
  /** A trailing exit has reached its activation, and follows the price. */
  is_triggered_trailing: optional(flag()),
});
