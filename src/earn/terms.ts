import {
  decimalTextField,
  definePartialRecord,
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
  time,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { toFractions, withFractions } from '@/network/answer/toFractions';
import { fromPercent, rate } from './rateFields';

// Products of the staking service, and what the user holds of them: staking, savings, fixed deposits, arbitrage and portfolios of
// these. `records/earnRecord` contains the transactions and profits.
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
  /** How much the user, and all users together, can still invest in this part. If missing or 0, the quotas of `readQuota` apply. */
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
