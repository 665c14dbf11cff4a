// What the staking service speaks of. Amounts and rates are decimal texts, ids are texts, times are milliseconds.

/** The lines of products; the values travel as `module_tag`. */
export const StakingModuleTag = {
  staking: 'staking',
  fmFlexible: 'fmFlexible',
  fsArbitrageV2: 'fsArbitrageV2',
  /** Deposits for a term, which an outside exchange lends on. */
  fixedDeposit: 'bitfinexFixedTrade',
} as const;
export type StakingModuleTag = (typeof StakingModuleTag)[keyof typeof StakingModuleTag];

export const StakingOpType = {
  ISSUE_PROFIT: 'issue_profit',
  CLAIM_PROFIT: 'claim_profit',
  NEXT_PROFIT: 'next_profit',
  UNCLAIM_PROFIT: 'unclaim_profit',
  STAKE: 'stake',
  UNSTAKE: 'un-stake',
  RESTAKE: 'recur-stake',
  UNDER_REDEEM: 'under-redeem',
  PROMOTE_RESTAKE: 'promote_recur',
} as const;
export type StakingOpType = (typeof StakingOpType)[keyof typeof StakingOpType];

export interface EarnProduct {
  product_id: string;
  product_name: string;
  product_desc?: string;
  coin: string;
  /** 0: free at any time. */
  lock_days: number;
  /** A fraction a year: of staking and fixed deposits. */
  apr?: string;
  extra_apr?: string;
  promoted_duration?: { from_ts: number; to_ts: number };
  /** Percent a year: of savings and arbitrage products. */
  twenty_four_hour_apr?: string;
  product_funding_rate?: { expected_apr?: string; latest_rate?: string };
  public_lending_apr?: { one_day_avg_apr?: string; seven_day_apr?: string; thirty_day_apr?: string };
  min_amount?: string;
  max_amount?: string;
  /** Which share of the money is at work, and which one of its profit goes into a reserve: fractions. */
  aum_rate?: string;
  external_management_fee_rate?: string;
  /** From when on money that goes in now can earn. */
  profit_effective_time?: number;
  /** Seconds: how long money waits for its first profit from then on, or until it earns; and how often profit is paid. */
  profit_info?: { profit_effect_duration?: number; profit_issue_duration?: number };
  settlement_time_of_day?: string;
  estimated_end_time?: number;
  /** What leaving early costs, by the time since the investment: "P3D", or milliseconds. */
  redeem_fees?: readonly { before_invest_duration: string | number; rate: string }[];
  attributes?: readonly string[];
  composite_products?: readonly EarnPart[];
  include_additional_staking_reward?: boolean;
  parent_composite_group_id?: string;
}
/** A product inside a composite one. */
export interface EarnPart extends EarnProduct {
  invested_amount?: string;
  unclaimed_profit?: string;
  user_quota?: string;
  product_quota?: string;
  /** Its share of the composite product, a fraction. */
  weight?: string;
}
export interface EarnBalance {
  product_id: string;
  coin: string;
  amount: string;
  overall_profit?: string;
  /** Of the last 24 hours. */
  profit_24h?: string;
}
/** What this user may still invest, and what the product may still take. */
export interface ProductQuota {
  product_id: string;
  user_quota_available: string;
  product_quota_available: string;
}
export interface UnclaimedProfit {
  product_id: string;
  /** All of it: what the product has earned, and what a coupon has added. */
  amount: string;
  product_profit_amount?: string;
  bonus_profit_amount?: string;
}
/** The issued profit of a time. */
export interface EarnProfitSum {
  product_id: string;
  coin: string;
  amount: string;
}
/** A coin of a composite product, as it is spread now. */
export interface Composition {
  /** The part, or the coin that it lives on. */
  product_id?: string;
  coin?: string;
  weight?: string;
  latest_funding_rate?: string;
}
/** One order of a batch. */
export interface StakeOrder {
  coin: string;
  product_id: string;
  amount: string;
  unique_id: string;
  /** Locks the money for another term at the end of each. */
  repeat: boolean;
}
/** Whatever moved money or profit. The kind gives the sign: amounts are positive. */
export interface EarnRecord {
  id: string;
  op_type: StakingOpType;
  coin: string;
  amount: string;
  /** Of the next profit, when it is due. */
  time: number;
  product_id: string;
  /** Under which the app sent it. */
  unique_id?: string;
  /** A fraction a year, of issued profits. */
  apr?: string;
  /** What sellers of the future were paid in that time, of arbitrage products: a fraction. */
  funding_rate?: string;
  /** The stake that a record is about; of running stakes also how they end. */
  txid?: string;
  repeat?: boolean;
  estimated_end_time?: number;
  /** What is still in it. */
  left_amount?: string;
  /** The money was lent: it goes back to the fund, and what it has earned stays with the user. */
  is_trial_fund?: boolean;
  profit_amount?: string;
  status?: string;
}
/** Pages count from 1. */
export interface EarnPage<Row> {
  records: readonly Row[];
  pagination: { cur_page: number; total_rows: number };
}
/** The profits of one day, in the time zone that was asked for. */
export interface ProfitDay {
  /** Its midnight. */
  time: number;
  amount: string;
  records: readonly EarnRecord[];
}
/** How a composite product has moved its money at a time. */
export interface Rebalancing {
  timestamp: number;
  /** Shares of the money, as fractions. */
  records: readonly {
    product_id: string;
    product_name: string;
    weight_before?: string;
    weight_after?: string;
    /** By which the money was moved. */
    latest_funding_rate?: string;
  }[];
}
export interface AumRateConfig {
  old_aum_rate?: string;
  bonus_order_invest_min?: string;
  product_card_apr_display_mode?: string;
  vip_level_benefits?: string;
  vip_questionnaire_link?: string;
}
export interface BonusCoupon {
  txid: string;
  product_id?: string;
  /** A product's rate is multiplied by 1 + this. */
  bonus_rate: string;
  use_time?: number;
  effective_days: number;
  maturity_time?: number;
  state: BonusCouponState;
  /** Until when it can be applied, to which products, and up to which amount. */
  expire_time?: number;
  supported_product_ids?: readonly string[];
  max_amount?: string;
}
export type BonusCouponState = 'unused' | 'using' | 'settling' | 'settled' | 'expired';
