import { named } from '@/network/named';

// What the service of dual investments speaks of: one coin of a pair is put in at a strike price, and at the end comes
// back with interest, or as the other coin. Amounts, prices and ratios are decimal texts, times are milliseconds.

/** The coin that is put in: the base coin, or the one that it is priced in. */
export const DualCoinType = { base: 'DUAL_BASE', currency: 'DUAL_CURRENCY' } as const;
export type DualCoinType = (typeof DualCoinType)[keyof typeof DualCoinType];

export const DualInvestTag = named(
  'dualCoin',
  'dualCoinAuto',
  'vipDualCoinAuto',
  'takeProfit',
  'takeProfitAuto',
  'buyTheDip',
  'autoManualBuytheDip',
  'autoManualTakeProfit',
);
export type DualInvestTag = keyof typeof DualInvestTag;

export const DualInvestmentStatus = named(
  'INIT',
  'SUBMITTED',
  'CONFIRMED',
  'PARTIAL_FILLED',
  'FILLED',
  'CANCELLED',
  'REJECTED',
);
export type DualInvestmentStatus = keyof typeof DualInvestmentStatus;

/** An order that is settled waits for its user to collect what it pays. */
export const DualSettlementStatus = named('UNSETTLED', 'SETTLING', 'SETTLED', 'PAID');
export type DualSettlementStatus = keyof typeof DualSettlementStatus;

export const DualOrderRedeemState = named('REDEEMED');

export const DualStructureOrderType = named('dual_manual');

export const DCMActivityType = named('user_first');

/** What an activity adds to a product. */
export interface DualExtra {
  activity_type?: string;
  activity_id?: string;
  /** By which the rate is multiplied at a user's first investment. */
  extra_profit_mul?: string;
  /** What an activity sends along, and takes back with the investment. */
  [further: string]: unknown;
}

/** What the yearly rate is worked out from. */
export interface RateSource {
  base_profit: string;
  profit_cos_ratio: string;
  expire_time: number;
  extra?: DualExtra;
}

/** A product as it travels. */
export interface DualProductRecord extends RateSource {
  product_id: string;
  base: string;
  /** What indexes are priced in: not always a coin. */
  quote: string;
  currency: string;
  dual_type: DualCoinType;
  strike: string;
  start_time?: number;
  end_time?: number;
  invest_min?: string;
  invest_max?: string;
  base_precision?: number;
  currency_precision?: number;
  /** Users may lose more than the interest. */
  is_risk?: boolean;
  /** Of a product for VIPs: what others would get. */
  regular_profit_cos_ratio?: string;
}

export interface AnnualizedInfo {
  /** A fraction, with all its decimals. */
  annualizedValue: string;
  /** The same with 5 decimals. */
  annualizedRate: string;
  /** "+12.345%" */
  annualized: string;
}

export interface DualProduct extends DualProductRecord, AnnualizedInfo {
  /** As it travelled: `profit_cos_ratio` holds what an activity adds, too. */
  origin_profit_cos_ratio: string;
  /** The yield of the whole term, as a fraction. */
  profitRatio: string;
  isVipProduct: boolean;
}

export interface DualPrice {
  product_id: string;
  base_profit: string;
  profit_cos_ratio: string;
}

/** What was put in, and what leaving early pays. */
export interface DualRedemption {
  dual_type: DualCoinType;
  base_amount?: string;
  currency_amount?: string;
  redeem_base_amount?: string;
  redeem_currency_amount?: string;
}

/** One dual investment: made by hand, or a cycle of a bot. */
export interface DualOrderRecord {
  client_dual_id: string;
  /** The id of the request that has made it. */
  client_order_id?: string;
  base: string;
  quote?: string;
  currency: string;
  dual_type: DualCoinType;
  invest_tag?: DualInvestTag;
  product_id: string;
  strike: string;
  /** The index price when it was made. */
  index?: string;
  /** The index price at its end. */
  delivery_price?: string;
  create_time: number;
  expire_time: number;
  redeem_time?: number;
  base_profit: string;
  base_settle_ratio: string;
  currency_settle_ratio: string;
  /** The investment in the base coin, whichever was put in. */
  dual_filled: string;
  base_filled?: string;
  currency_filled?: string;
  base_settlement?: string;
  currency_settlement?: string;
  base_precision?: number;
  currency_precision?: number;
  investment_state: DualInvestmentStatus;
  settlement_state: DualSettlementStatus;
  redeem_state?: string;
  redemption?: DualRedemption;
  redeem_base_amount?: string;
  redeem_currency_amount?: string;
  extra?: DualExtra;
}
export interface DualOrder extends DualOrderRecord {
  profit_cos_ratio: string;
}

/** An order of a list that holds several kinds. */
export interface StructuredOrder<Order = unknown> {
  actual_type: string;
  cate_type?: string;
  data: Order;
}

export interface DualPage<Row> {
  has_more: boolean;
  next_token?: string;
  records: Row[];
}
