import { DualInvestTag, readOrder, side } from '@/earn/dual/terms';
import {
  count,
  definePartialRecord,
  type Field,
  figure,
  figureText,
  id,
  oneOf,
  optional,
  part,
  text,
  time,
  word,
} from '@/network/answer/fields';
import { named } from '@/network/named';

// Bots that put their money into one dual investment after the other.

export const DCAutoOrderType = named('dual_auto');

export const DCAutoSubOrderType = named(
  'cycle_buy',
  'adv_cycle_buy',
  'target_return',
  'price_limit',
  'price_limit_bound',
  'price_limit_market_bound',
);
/** A kind that is new to the app can be followed, but neither adjusted nor copied. */
export type DCAutoSubOrderType = keyof typeof DCAutoSubOrderType | 'unknown';

export const DCAutoStrategyState = named('init', 'investIn', 'closed');
export const TrueDCAutoStrategyState = named('running', 'waitRelease');
export const DCAutoOrderSubState = named(
  'running',
  'changed',
  'undeal_closed',
  'user_closed',
  'redeem_closed',
);
export const DCAutoPrepareState = named('none', 'prepare_close');
/** What can be done about a bot. */
export const DCAutoActionType = named(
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

export const DCTransferType = named('transfer_in', 'transfer_out');
export const StructuredCopyOrderType = named(
  'auto_cycle',
  'auto_cycle_bb',
  'auto_bottom_gain',
  'auto_covered_gain',
  'trader_copy',
);
export const OrderReinvestState = named('open', 'close');
export const TradeCycleType = {
  open: 'open',
  close: 'close',
  revoke: 'revoke',
  redeem: 'redeem',
  transferIn: 'transfer_in',
  transferOut: 'transfer_out',
} as const;
const figures = optional(figureText());

/** A limit that its user has set; an empty one takes the last one away. */
const limit: Field<string | undefined> = {
  read: (value) => (value === '' ? '' : figures.read(value)),
};
/** How a bot chooses its products. Shares are fractions. */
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
  longest_period: count(),
  select_product_prefer: count(),
});
export type DualAutoConf = ReturnType<typeof readConf>;

/** Money that joins or leaves a bot when its round ends. */
const readBill = definePartialRecord({
  type: optional(word(DCTransferType)),
  amount: figures,
  coin: text(),
  time_cost_gt_minute: optional(figure()),
});

const readFields = definePartialRecord({
  hm_order_id: id(),
  /** All that is read as such a bot is one. */
  hm_order_type: oneOf(DCAutoOrderType, 'dual_auto'),
  sub_order_type: word(DCAutoSubOrderType),
  invest_tag: optional(word(DualInvestTag)),
  cate_type: text(),
  /** The id of the request that has made it. */
  client_order_id: text(),
  hm_order_conf: optional(part(readConf)),
  /** What it goes by from its next round on. */
  prepare_conf: optional(part(readConf)),
  note: text(),
  base: id(),
  quote: text(),
  currency: id(),
  base_precision: count(),
  currency_precision: count(),
  origin_dual_type: side(),
  current_dual_type: side(),
  strategy_state: id(),
  true_strategy_state: text(),
  sub_state: text(),
  prepare_state: text(),
  /** In `currency`, whichever was put in. */
  origin_invest_amount: figures,
  /** In the coin that was put in first. */
  current_invest_amount: figures,
  current_base_income: figures,
  current_currency_income: figures,
  total_base_income: figures,
  total_currency_income: figures,
  hold_base_amount: figures,
  hold_currency_amount: figures,
  /** At which the base coins of its cycle are counted in the other coin. */
  change_price: figures,
  round: count(),
  latest_hour_balance: optional(part(definePartialRecord({ cycle_income: figures }))),
  /** In the coin that was put in first. */
  auto_static: optional(
    part(
      definePartialRecord({
        investment: figures,
        income: figures,
        /** Of the cycle that is not settled yet. */
        unsettle_income: figures,
        rota: figures,
        apr: figures,
      }),
    ),
  ),
  create_time: time(),
  close_time: optional(time()),
  close_price: figures,
  stop_run_time: optional(time()),
  stop_run_price: figures,
  current_invest: optional(part(readOrder)),
  transfer_bill: optional(part(readBill)),
  /** The bot that it copies. */
  copy_from: text(),
  copy_bot_name: text(),
  /** What its leader gets of its gain: a fraction. */
  share_ratio: figures,
});
export type DualAutoBotOrder = ReturnType<typeof readFields>;

export const readBot = (answer: unknown): DualAutoBotOrder => {
  const bot = readFields(answer);
  const { auto_static: _, ...others } = bot;
  // Nobody can say in which coin its sums count.
  return bot.origin_dual_type ? bot : others;
};
