import {
  type Data,
  decimalTextField,
  definePartialRecord,
  enumValue,
  type Field,
  flag,
  id,
  list,
  nested,
  numberOrNaN,
  numberOrUndefined,
  optional,
  optionalLimit,
  text,
  textList,
  textWithDefault,
  time,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { toFractions, withFractions } from '@/network/answer/toFractions';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Records of the staking service, which manages all earn products: staking, savings, fixed deposits, arbitrage and portfolios of
// these.
//
// Amounts and rates are decimal strings, "NaN" if a required one is missing. Ids are strings, times are in milliseconds. `id()`
// also reads names and coins that every record has. Shares and weights are in percent in some responses, and fractions in others:
// `toFractions` recognizes percentages by a value above 1, and converts them.

/** Kinds of products. The values are sent as `module_tag`. */
export const StakingModuleTag = {
  staking: 'staking',
  /** Flexible savings. */
  fmFlexible: 'fmFlexible',
  /** Arbitrage products, whose rates follow from funding rates. */
  fsArbitrageV2: 'fsArbitrageV2',
  /** Deposits with a term, lent through an external exchange. */
  fixedDeposit: 'bitfinexFixedTrade',
} as const;
export type StakingModuleTag = (typeof StakingModuleTag)[keyof typeof StakingModuleTag];

/** Types of records. */
export const StakingOpType = {
  /** Payment of profit, which stays in the product until the user claims it. */
  ISSUE_PROFIT: 'issue_profit',
  /** Transfer of profit to the spot account. */
  CLAIM_PROFIT: 'claim_profit',
  /** Expected profit that isn't due yet. */
  NEXT_PROFIT: 'next_profit',
  /** Profit that the user can claim. */
  UNCLAIM_PROFIT: 'unclaim_profit',
  STAKE: 'stake',
  UNSTAKE: 'un-stake',
  /** Renewal for another term. */
  RESTAKE: 'recur-stake',
  /** Redemption that isn't paid out yet. */
  UNDER_REDEEM: 'under-redeem',
  /** Profit that is being settled. */
  PROMOTE_RESTAKE: 'promote_recur',
} as const;
export type StakingOpType = (typeof StakingOpType)[keyof typeof StakingOpType];

/** A rate or share as the server sends it. Each field says whether it is a fraction or in percent. */
const rate = optional(decimalTextField());
/** Converts a rate from percent to a fraction. */
const fromPercent: Field<string | undefined> = {
  read: (value) => {
    const percent = rate.read(value);
    return percent && new SafeDecimal(percent).div(100).toFixed();
  },
};

const product = {
  product_id: id(),
  product_name: id(),
  product_desc: text(),
  coin: id(),
  /** 0 for flexible products. */
  lock_days: numberOrNaN(),
  /** Yearly rate as a fraction, for staking and fixed deposits. */
  apr: rate,
  /** Additional yearly rate as a fraction, which applies during `promoted_duration`. */
  extra_apr: rate,
  promoted_duration: optional(nested(definePartialRecord({ from_ts: time(), to_ts: time() }))),
  /** Yearly rate of the last day in percent, for savings and arbitrage products. */
  twenty_four_hour_apr: rate,
  /** `expected_apr` is a yearly rate in percent, `latest_rate` the latest funding fee as a fraction. */
  product_funding_rate: optional(
    nested(definePartialRecord({ expected_apr: rate, latest_rate: fromPercent })),
  ),
  /** Average yearly rates in percent. */
  public_lending_apr: optional(
    nested(definePartialRecord({ one_day_avg_apr: rate, seven_day_apr: rate, thirty_day_apr: rate })),
  ),
  /** When a new investment starts earning. */
  profit_effective_time: optional(time()),
  /** End of the term for money that is invested now. */
  estimated_end_time: optional(time()),
  min_amount: optional(decimalTextField()),
  max_amount: optionalLimit(),
  /** Share of the money that is invested, as a fraction. */
  aum_rate: rate,
  /** Share of the profit that is kept as a reserve, as a fraction. */
  external_management_fee_rate: rate,
  /** In seconds: delay until interest starts or is first paid, and the period of payments. */
  profit_info: optional(
    nested(
      definePartialRecord({
        profit_effect_duration: numberOrUndefined(),
        profit_issue_duration: numberOrUndefined(),
      }),
    ),
  ),
  /** Such as "00:00". */
  settlement_time_of_day: text(),
  /** Fees for early redemption, as fractions. The time since investing is an ISO duration such as "P3D", or in milliseconds. */
  redeem_fees: optional(
    list(definePartialRecord({ before_invest_duration: id(), rate: decimalTextField() })),
  ),
  /** Special kinds, such as "newUser": see `products/attributes`. */
  attributes: optional(textList()),
  /** The product pays staking rewards beside funding fees. */
  include_additional_staking_reward: optional(flag()),
  /** Set if the product is part of a portfolio. */
  parent_composite_group_id: text(),
};
type Shares = Partial<Record<'aum_rate' | 'external_management_fee_rate', string>>;
const sharesToFractions = <Row extends Shares>(record: Row): Row =>
  withFractions(record, ['aum_rate', 'external_management_fee_rate']);

const parsePart = definePartialRecord({
  ...product,
  invested_amount: optional(decimalTextField()),
  unclaimed_profit: optional(decimalTextField()),
  /** Remaining quotas of the user and of the whole part. Unless they are 0, they have priority over those of `readQuota`. */
  user_quota: optional(decimalTextField()),
  product_quota: optional(decimalTextField()),
  /** Weight in the portfolio, as a fraction. */
  weight: rate,
});
/** Part of a portfolio. If it has average rates, that of one day replaces `twenty_four_hour_apr`. */
const readPart = (response: unknown) => {
  const record = sharesToFractions(parsePart(response));
  const lastDay = record.public_lending_apr?.one_day_avg_apr;
  return lastDay === undefined ? record : { ...record, twenty_four_hour_apr: lastDay };
};
export type EarnPart = ReturnType<typeof readPart>;

/** Portfolios spread the investment over other products, their parts, which `composite_products` lists. Other products lack it. */
const parseProduct = definePartialRecord({
  ...product,
  composite_products: optional(list(readPart)),
});
export type EarnProduct = ReturnType<typeof parseProduct>;
export const readProduct = (response: unknown): EarnProduct => {
  const { composite_products: parts, ...record } = sharesToFractions(parseProduct(response));
  return parts ? { ...record, composite_products: toFractions(parts, ['weight']) } : record;
};

export const readBalance = definePartialRecord({
  product_id: id(),
  coin: id(),
  amount: decimalTextField(),
  overall_profit: optional(decimalTextField()),
  /** Profit of the last 24 hours. */
  profit_24h: optional(decimalTextField()),
});
/** The user's holding of a product. */
export type EarnBalance = ReturnType<typeof readBalance>;

/** Remaining quotas, of the user and of the whole product. Missing ones don't apply. */
export const readQuota = definePartialRecord({
  product_id: id(),
  user_quota_available: optional(decimalTextField()),
  product_quota_available: optional(decimalTextField()),
});
export type ProductQuota = ReturnType<typeof readQuota>;

export const readUnclaimed = definePartialRecord({
  product_id: id(),
  /** Total: profit of the product and bonus of the coupon. */
  amount: decimalTextField(),
  product_profit_amount: optional(decimalTextField()),
  bonus_profit_amount: optional(decimalTextField()),
});
export type UnclaimedProfit = ReturnType<typeof readUnclaimed>;

/** Paid profit in a period. */
export const readProfitSum = definePartialRecord({
  product_id: id(),
  coin: id(),
  amount: decimalTextField(),
});
export type EarnProfitSum = ReturnType<typeof readProfitSum>;

const readCoinShare = definePartialRecord({
  /** Identifies the part by its id or by its base coin. */
  product_id: text(),
  coin: text(),
  weight: rate,
  latest_funding_rate: fromPercent,
});
export type Composition = ReturnType<typeof readCoinShare>;
/** Current distribution of a portfolio. */
export const readComposition = (response: unknown): Composition[] =>
  toFractions(toRecordList(toRecordOrEmpty(response).records).map(readCoinShare), ['weight']);

export interface StakeOrder {
  coin: string;
  product_id: string;
  amount: string;
  unique_id: string;
  /** Whether the money is locked for another term at the end of each one. */
  repeat: boolean;
}

/** Records contain their time as `time` or as `timestamp`, depending on the list. */
const withTime =
  <Row>(parse: (data: Data) => Row) =>
  (response: unknown): Row => {
    const data = toRecordOrEmpty(response);
    return parse({ ...data, time: data.time ?? data.timestamp });
  };

const parseRecord = withTime(
  definePartialRecord({
    id: id(),
    op_type: enumValue(StakingOpType),
    coin: id(),
    amount: decimalTextField(),
    /** For the next profit, when it is due. */
    time: time(),
    product_id: id(),
    /** Id of the request that created the record. */
    unique_id: text(),
    /** Yearly rate as a fraction, for profits. */
    apr: rate,
    /** Funding rate of the period as a fraction, for arbitrage products. */
    funding_rate: rate,
    /** Id of the stake that the record belongs to. */
    txid: text(),
    /** Fee for early redemption, included in the amount. */
    fee: optional(decimalTextField()),
    repeat: optional(flag()),
    /** End of the stake's current term. */
    estimated_end_time: optional(time()),
    /** Remaining amount of a stake. */
    left_amount: optional(decimalTextField()),
    /** Trial money, which is returned to the exchange. The user keeps its profit, `profit_amount`. */
    is_trial_fund: optional(flag()),
    profit_amount: optional(decimalTextField()),
    status: text(),
  }),
);
export type EarnRecord = ReturnType<typeof parseRecord>;
/** A transaction or profit. Amounts are positive; `op_type` determines the sign. */
export const readRecord = (response: unknown): EarnRecord => {
  const data = toRecordOrEmpty(response);
  // The next profit has an expected rate instead.
  const apr = data.op_type === StakingOpType.NEXT_PROFIT ? (data.expected_apr ?? data.apr) : data.apr;
  return parseRecord({ ...data, apr });
};

/** Page numbers start at 1. */
export interface EarnRecordPage<Row> {
  records: readonly Row[];
  /** `total_rows` is `NaN` if the server omits it. */
  pagination: { cur_page: number; total_rows: number };
}

const parseDay = withTime(
  definePartialRecord({
    /** Any time of the day, usually its midnight. */
    time: time(),
    amount: decimalTextField(),
    records: list(readRecord),
  }),
);
export type ProfitDay = ReturnType<typeof parseDay>;
const isPaid = ({ op_type }: EarnRecord) => op_type === 'issue_profit';
/** Sum of the paid profits in some records. */
export const sumPaidProfits = (records: readonly EarnRecord[]): string =>
  SafeDecimal.sum(0, ...records.filter(isPaid).map(({ amount }) => amount)).toFixed();
/** Profits of one day, in the requested time zone. Missing fields are taken from its records. */
export const readProfitDay = (response: unknown): ProfitDay => {
  const day = parseDay(response);
  const firstRecord = day.records.find(isPaid) ?? day.records[0];
  if (!firstRecord) return day;
  return {
    ...day,
    time: Number.isNaN(day.time) ? firstRecord.time : day.time,
    amount: day.amount === 'NaN' ? sumPaidProfits(day.records) : day.amount,
  };
};

/** Rebalancing of a portfolio. */
const parseRebalancing = definePartialRecord({
  timestamp: time(),
  /** Weights are fractions. */
  records: list(
    definePartialRecord({
      product_id: id(),
      product_name: id(),
      weight_before: rate,
      weight_after: rate,
      /** Funding rate that caused the change. */
      latest_funding_rate: fromPercent,
    }),
  ),
});
export type Rebalancing = ReturnType<typeof parseRebalancing>;
export const readRebalancing = (response: unknown): Rebalancing => {
  const record = parseRebalancing(response);
  return { ...record, records: toFractions(record.records, ['weight_before', 'weight_after']) };
};

/** Settings of all earn products. */
export const readConfig = definePartialRecord({
  /** `aum_rate` of investments under earlier terms, as a fraction. */
  old_aum_rate: rate,
  /** Minimum amount of an investment that takes part in an activity. */
  bonus_order_invest_min: optional(decimalTextField()),
  /** "expected_apr" or "one_day_avg_apr". */
  product_card_apr_display_mode: text(),
  /** Benefits by VIP level, as JSON. */
  vip_level_benefits: text(),
  /** Links by language, as JSON. */
  vip_questionnaire_link: text(),
});
export type AumRateConfig = ReturnType<typeof readConfig>;

const couponStates = ['unused', 'using', 'settling', 'settled', 'expired'] as const;
export type BonusCouponState = (typeof couponStates)[number];
export const readCoupon = definePartialRecord({
  txid: id(),
  product_id: text(),
  /** Rates are multiplied by 1 + this. 0 if missing. */
  bonus_rate: textWithDefault('0'),
  use_time: optional(time()),
  /** Days for which the coupon applies after its use. */
  effective_days: numberOrNaN(),
  /** When a used coupon stops raising the interest. */
  maturity_time: optional(time()),
  state: enumValue(couponStates),
  /** When an unused coupon expires. */
  expire_time: optional(time()),
  supported_product_ids: optional(textList()),
  /** Highest investment that the coupon applies to. */
  max_amount: optionalLimit(),
});
export type BonusCoupon = ReturnType<typeof readCoupon>;
