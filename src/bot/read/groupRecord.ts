import {
  calculatedLaterFields,
  defineRecord,
  flag,
  id,
  list,
  nested,
  numberOrNaN,
  numberOrZero,
  numbersOrNaN,
  optionalAmount,
  text,
  texts,
  time,
} from '@/network/answer/fields';

// Parses groups: records that combine several bots into one. Users can put their own bots into a group. In copy trading, a leader's
// bots form a group, and so do a user's copies of them.

const convertHolding = defineRecord({ base: id(), amount: numberOrNaN() });
const convertPosition = defineRecord({ base: id(), qty: numberOrNaN(), avg_price: numberOrNaN() });

const convertSubOrder = defineRecord({
  // Without `quote`, the bot trades in the group's coin. Only earn products have a `currency`.
  ...texts('hm_order_id', 'quote', 'currency', 'order_status'),
  /** Price of the bot's coin when the bot was closed. */
  stop_run_price: optionalAmount(),
  start_time: time(),
  quote_type_investment: numberOrNaN(),
  /** Price of the bot's quote coin in the group's coin when the bot started. */
  open_quote_price: numberOrZero(),
  /** Added margin in the group's coin, at the rate when the bot started. */
  dynamic_margin: { read: (value): string => String(value ?? '') },
  /** Balances of coins, including the group's coin. */
  current_portfolio_list: list(convertHolding),
  /** Futures positions. */
  position_list: list(convertPosition),
  /** Calculated in `groupProfit.ts`. `coinsValue`: value of coins other than the group's. */
  ...calculatedLaterFields('totalProfit', 'positionValue', 'coinsValue'),
});
export type SubOrder = ReturnType<typeof convertSubOrder>;

/** Converts a group of bots. `quote_type` is the group's coin: its value and every `quote_type_investment` are in this coin. */
export const _convertGroupOrderInfo = defineRecord({
  ...texts('group_id', 'quote_type', 'cate_type', 'state'),
  order_nums: numberOrNaN(),
  create_time: time(),
  quote_type_investment: numberOrNaN(),
  name: text(),
  current_portfolio_list: list(convertHolding),
  position_list: list(convertPosition),
  /** Types of the bots by id. If empty, all bots have the type in `group_sub_types`. */
  group_sub_order_types: list(defineRecord(texts('hm_order_id', 'hm_order_type'))),
  group_sub_types: { read: (value) => (Array.isArray(value) ? value.map(String) : []) },
  sub_order_list: list(convertSubOrder),
  create_from: { read: (value): string => String(value ?? 'user') },
  group_detail_hidden: flag(),
  // Calculated in `groupProfit.ts`, too: profits of the whole group, and of its bots with a profit or a loss.
  ...calculatedLaterFields(
    'totalProfit',
    'totalProfitPercent',
    'positiveSubOrderTotalProfit',
    'negativeSubOrderTotalProfit',
    'positionValue',
  ),
});
export type GroupOrder = ReturnType<typeof _convertGroupOrderInfo>;

/** Converts a group for copy trading: the bots of a leader, or a user's copies of them, with the money that they can use. */
export const convertCopyBot = defineRecord({
  // `share_ratio`: the leader's share of the profit, as a fraction.
  ...texts('share_ratio', 'kol_nickname'),
  ...numbersOrNaN(
    // Money in running bots.
    'running_order_quote_investment',
    // Money that no bot uses at present.
    'usable_quote_amount',
    // Profit that a copy has paid to the leader, and that a leader has received from all copies.
    'given_share_profit',
    'received_share_profit',
  ),
  // The bots themselves.
  group_info: nested(_convertGroupOrderInfo),
});
