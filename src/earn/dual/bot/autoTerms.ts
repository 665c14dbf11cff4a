import { readOrder } from '@/earn/dual/orders/orderTerms';
import { DualInvestTag, side } from '@/earn/dual/terms';
import {
  decimalTextField,
  definePartialRecord,
  enumValue,
  enumWithDefault,
  type Field,
  id,
  nested,
  numberOrNaN,
  numberOrUndefined,
  optional,
  text,
  time,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';

// A dual investment invests one coin of a pair for a fixed term. At its end, the user gets that coin back with interest, or a
// conversion to the other coin if the market price has reached the strike price.
//
// The bots here make one dual investment after another. Each is called a round; some fields of the server say "cycle" instead.
// `stateFields` explains the fields for the state of a bot.

export const DCAutoOrderType = stringEnum('dual_auto');

/**
 * Strategies of bots. `strategies` defines their parameters.
 * - `cycle_buy`, `adv_cycle_buy`: buy low and sell high in turns, at prices or at distances from the market price
 * - `target_return`: invest at a target rate
 * - `price_limit…`: buy or sell once, at a price, within a range, or after a price move
 */
export const DCAutoSubOrderType = stringEnum(
  'cycle_buy',
  'adv_cycle_buy',
  'target_return',
  'price_limit',
  'price_limit_bound',
  'price_limit_market_bound',
);
/** Bots of unknown kinds are shown, but can't be adjusted or copied. */
export type DCAutoSubOrderType = keyof typeof DCAutoSubOrderType | 'unknown';

/** Actions in a bot's menu. `about` and `share` are also available after its end. */
export const DCAutoActionType = stringEnum(
  'addPosition',
  'reducePosition',
  'adjustParam',
  'close',
  'about',
  'modifyNote',
  'redeem',
  'share',
);
export type DCAutoActionType = keyof typeof DCAutoActionType;

/** Transfers into and out of a running bot. */
export const DCTransferType = stringEnum('transfer_in', 'transfer_out');
/**
 * Values of `cate_type`.
 * - `auto_cycle`: bots that buy and sell in turns, for a dollar coin
 * - `auto_cycle_bb`: the same for other pairs
 * - `auto_bottom_gain`, `auto_covered_gain`: bots that first buy low, or first sell high
 * - `trader_copy`: copies of a trader
 */
export const StructuredCopyOrderType = stringEnum(
  'auto_cycle',
  'auto_cycle_bb',
  'auto_bottom_gain',
  'auto_covered_gain',
  'trader_copy',
);
/** Whether a new bot reinvests: `open` if it does, `close` if not. */
export const OrderReinvestState = stringEnum('open', 'close');
/** Movements of a bot's money. A round begins with `open`. `revoke`: the money was returned, as it wasn't invested. */
export const TradeCycleType = {
  open: 'open',
  close: 'close',
  revoke: 'revoke',
  redeem: 'redeem',
  transferIn: 'transfer_in',
  transferOut: 'transfer_out',
} as const;
const amountField = optional(decimalTextField());

/** A limit set by the user. An empty string removes it. */
const limit: Field<string | undefined> = {
  read: (value) => (value === '' ? '' : amountField.read(value)),
};
/** Criteria by which a bot selects products. Ratios are fractions. `strategies` defines what each means for a kind of bot. */
const readConf = definePartialRecord({
  buy_price: limit,
  sell_price: limit,
  buy_bound_min: limit,
  change_bound_min: limit,
  bound_min: limit,
  bound_max: limit,
  price_limit: limit,
  price_limit_bound: limit,
  target_return: limit,
  target_min: limit,
  target_max: limit,
  /** Days. */
  longest_period: numberOrUndefined(),
  /** As sent by the server. No form shows it. */
  select_product_prefer: numberOrUndefined(),
});
export type DualAutoConf = ReturnType<typeof readConf>;

/** A transfer that waits for the end of the current round. */
const readBill = definePartialRecord({
  type: optional(enumValue(DCTransferType)),
  amount: amountField,
  coin: text(),
  /** Minutes since the transfer was requested. */
  time_cost_gt_minute: optional(numberOrNaN()),
});

export const readBotFields = definePartialRecord({
  hm_order_id: id(),
  /** Always this type, as only such bots are parsed here. */
  hm_order_type: enumWithDefault(DCAutoOrderType, 'dual_auto'),
  sub_order_type: enumValue(DCAutoSubOrderType),
  invest_tag: optional(enumValue(DualInvestTag)),
  cate_type: text(),
  /** Id of the request that created the bot. */
  client_order_id: text(),
  hm_order_conf: optional(nested(readConf)),
  /** Settings that apply from the next round. */
  prepare_conf: optional(nested(readConf)),
  base: id(),
  /** The quote coin, for which `base` is bought and sold. */
  currency: id(),
  /** Currency of the index price, such as "USDXO". Despite its name, not the quote coin. */
  quote: text(),
  base_precision: numberOrUndefined(),
  currency_precision: numberOrUndefined(),
  /** Side of the first investment. */
  origin_dual_type: side(),
  note: text(),
  /** For this and the other three states see `stateFields`. */
  strategy_state: id(),
  true_strategy_state: text(),
  sub_state: text(),
  prepare_state: text(),
  /** In `currency`, whichever coin was invested. */
  origin_invest_amount: amountField,
  /** Side of the current investment. */
  current_dual_type: side(),
  /** In the coin that was invested first. */
  current_invest_amount: amountField,
  /** Interest of the current round by coin, then that of all settled rounds. */
  current_base_income: amountField,
  current_currency_income: amountField,
  total_base_income: amountField,
  total_currency_income: amountField,
  /** Coins that the bot holds, or has paid out if it has ended. */
  hold_base_amount: amountField,
  hold_currency_amount: amountField,
  /** Price at which the base coins of the current round are converted to `currency`. */
  change_price: amountField,
  /** Number of the current round. */
  round: numberOrUndefined(),
  /** The investment of the current round. For ended bots, that of the last one. */
  current_invest: optional(nested(readOrder)),
  /** `cycle_income`: income without that of the current round. Used if `auto_static` is missing. */
  latest_hour_balance: optional(nested(definePartialRecord({ cycle_income: amountField }))),
  /**
   * The server's totals of the bot, in the coin that was invested first. If that was `base`, some servers report them in `currency`
   * instead, which `areTotalsInOtherCoin` detects.
   */
  auto_static: optional(
    nested(
      definePartialRecord({
        investment: amountField,
        income: amountField,
        /** Income of the round that isn't settled yet. */
        unsettle_income: amountField,
        /** Return as a fraction of the investment. */
        rota: amountField,
        apr: amountField,
      }),
    ),
  ),
  create_time: time(),
  /** When the bot's money was returned. `stop_run_time` is when it stopped investing. */
  close_time: optional(time()),
  close_price: amountField,
  stop_run_time: optional(time()),
  stop_run_price: amountField,
  transfer_bill: optional(nested(readBill)),
  /** Id of the bot that this one copies. */
  copy_from: text(),
  copy_bot_name: text(),
  /** Share of the profit that the leader gets, as a fraction. */
  share_ratio: amountField,
});
export type DualAutoBotOrder = ReturnType<typeof readBotFields>;

export const readBot = (response: unknown): DualAutoBotOrder => {
  const bot = readBotFields(response);
  const { auto_static: _, ...others } = bot;
  // `auto_static` is in the coin that was invested first, which is unknown without `origin_dual_type`.
  return bot.origin_dual_type ? bot : others;
};
