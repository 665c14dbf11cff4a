import { named } from '@/network/named';
import type { DualCoinType, DualInvestTag, DualOrderRecord } from '../terms';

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
export type DCAutoSubOrderType = keyof typeof DCAutoSubOrderType;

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
/** How a bot chooses its products. Shares are fractions. */
export interface DualAutoConf {
  buy_price?: string;
  sell_price?: string;
  buy_bound_min?: string;
  change_bound_min?: string;
  bound_min?: string;
  bound_max?: string;
  price_limit?: string;
  price_limit_bound?: string;
  target_return?: string;
  target_min?: string;
  target_max?: string;
  /** Days. */
  longest_period?: number;
  select_product_prefer?: number;
}

/** Money that joins or leaves a bot when its round ends. */
export interface TransferBill {
  type?: keyof typeof DCTransferType;
  amount?: string;
  coin?: string;
  time_cost_gt_minute?: number;
}

export interface DualAutoBotOrder {
  hm_order_id: string;
  hm_order_type: string;
  sub_order_type: DCAutoSubOrderType;
  invest_tag?: DualInvestTag;
  cate_type?: string;
  /** The id of the request that has made it. */
  client_order_id?: string;
  hm_order_conf?: DualAutoConf;
  /** What it goes by from its next round on. */
  prepare_conf?: DualAutoConf;
  note?: string;
  base: string;
  quote?: string;
  currency: string;
  base_precision?: number;
  currency_precision?: number;
  origin_dual_type?: DualCoinType;
  current_dual_type?: DualCoinType;
  strategy_state: string;
  true_strategy_state?: string;
  sub_state?: string;
  prepare_state?: string;
  /** In `currency`, whichever was put in. */
  origin_invest_amount?: string;
  /** In the coin that was put in first. */
  current_invest_amount?: string;
  current_base_income?: string;
  current_currency_income?: string;
  total_base_income?: string;
  total_currency_income?: string;
  hold_base_amount?: string;
  hold_currency_amount?: string;
  /** At which the base coins of its cycle are counted in the other coin. */
  change_price?: string;
  round?: number;
  latest_hour_balance?: { cycle_income?: string };
  /** In the coin that was put in first. */
  auto_static?: {
    investment?: string;
    income?: string;
    /** Of the cycle that is not settled yet. */
    unsettle_income?: string;
    rota?: string;
    apr?: string;
  };
  create_time: number;
  close_time?: number;
  close_price?: string;
  stop_run_time?: number;
  stop_run_price?: string;
  current_invest?: DualOrderRecord;
  transfer_bill?: TransferBill;
  /** The bot that it copies. */
  copy_from?: string;
  copy_bot_name?: string;
  /** What its leader gets of its gain: a fraction. */
  share_ratio?: string;
}
