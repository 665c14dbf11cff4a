import {
  bound,
  count,
  type Data,
  dataOf,
  definePartialRecord,
  type Field,
  figure,
  figureText,
  flag,
  id,
  list,
  optional,
  part,
  recordsOf,
  text,
  textList,
  textOr,
  time,
  word,
} from '@/network/answer/fields';
import { inFractions, withFractions } from '@/network/answer/inFractions';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// What the staking service speaks of. Amounts and rates are decimal texts, "NaN" where one is missing that its record should
// have; ids are texts, times are milliseconds.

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

const rate = optional(figureText());
/** A rate that travels in percent, as a fraction. */
const fromPercent: Field<string | undefined> = {
  read: (value) => {
    const told = rate.read(value);
    return told && new SafeDecimal(told).div(100).toFixed();
  },
};

const product = {
  product_id: id(),
  product_name: id(),
  product_desc: text(),
  coin: id(),
  /** 0: free at any time. */
  lock_days: figure(),
  /** A fraction a year: of staking and fixed deposits. */
  apr: rate,
  extra_apr: rate,
  promoted_duration: optional(part(definePartialRecord({ from_ts: time(), to_ts: time() }))),
  /** Percent a year: of savings and arbitrage products. The latest funding fee is read as a fraction. */
  twenty_four_hour_apr: rate,
  product_funding_rate: optional(part(definePartialRecord({ expected_apr: rate, latest_rate: fromPercent }))),
  public_lending_apr: optional(
    part(definePartialRecord({ one_day_avg_apr: rate, seven_day_apr: rate, thirty_day_apr: rate })),
  ),
  min_amount: optional(figureText()),
  max_amount: bound(),
  /** Which share of the money is at work, and which one of its profit goes into a reserve: fractions. */
  aum_rate: rate,
  external_management_fee_rate: rate,
  /** From when on money that goes in now can earn. */
  profit_effective_time: optional(time()),
  /** Seconds: how long money waits for its first profit from then on, or until it earns; and how often profit is paid. */
  profit_info: optional(
    part(definePartialRecord({ profit_effect_duration: count(), profit_issue_duration: count() })),
  ),
  settlement_time_of_day: text(),
  estimated_end_time: optional(time()),
  /** What leaving early costs, by the time since the investment: "P3D", or milliseconds. */
  redeem_fees: optional(list(definePartialRecord({ before_invest_duration: id(), rate: figureText() }))),
  attributes: optional(textList()),
  include_additional_staking_reward: optional(flag()),
  parent_composite_group_id: text(),
};
type Shares = Partial<Record<'aum_rate' | 'external_management_fee_rate', string>>;
const withShares = <Told extends Shares>(told: Told): Told =>
  withFractions(told, ['aum_rate', 'external_management_fee_rate']);

const readToldPart = definePartialRecord({
  ...product,
  invested_amount: optional(figureText()),
  unclaimed_profit: optional(figureText()),
  user_quota: optional(figureText()),
  product_quota: optional(figureText()),
  /** Its share of the composite product, a fraction. */
  weight: rate,
});
/** A product inside a composite one. What it has earned in the last day stands among its averages. */
const readPart = (answer: unknown) => {
  const told = withShares(readToldPart(answer));
  const lastDay = told.public_lending_apr?.one_day_avg_apr;
  return lastDay === undefined ? told : { ...told, twenty_four_hour_apr: lastDay };
};
export type EarnPart = ReturnType<typeof readPart>;

const readToldProduct = definePartialRecord({ ...product, composite_products: optional(list(readPart)) });
export type EarnProduct = ReturnType<typeof readToldProduct>;
export const readProduct = (answer: unknown): EarnProduct => {
  const { composite_products: parts, ...told } = withShares(readToldProduct(answer));
  return parts ? { ...told, composite_products: inFractions(parts, ['weight']) } : told;
};

export const readBalance = definePartialRecord({
  product_id: id(),
  coin: id(),
  amount: figureText(),
  overall_profit: optional(figureText()),
  /** Of the last 24 hours. */
  profit_24h: optional(figureText()),
});
export type EarnBalance = ReturnType<typeof readBalance>;

/** What this user may still invest, and what the product may still take: without one, that doesn't limit it. */
export const readQuota = definePartialRecord({
  product_id: id(),
  user_quota_available: optional(figureText()),
  product_quota_available: optional(figureText()),
});
export type ProductQuota = ReturnType<typeof readQuota>;

export const readUnclaimed = definePartialRecord({
  product_id: id(),
  /** All of it: what the product has earned, and what a coupon has added. */
  amount: figureText(),
  product_profit_amount: optional(figureText()),
  bonus_profit_amount: optional(figureText()),
});
export type UnclaimedProfit = ReturnType<typeof readUnclaimed>;

/** The issued profit of a time. */
export const readProfitSum = definePartialRecord({ product_id: id(), coin: id(), amount: figureText() });
export type EarnProfitSum = ReturnType<typeof readProfitSum>;

const readCoinShare = definePartialRecord({
  /** The part, or the coin that it lives on. */
  product_id: text(),
  coin: text(),
  weight: rate,
  latest_funding_rate: fromPercent,
});
export type Composition = ReturnType<typeof readCoinShare>;
/** The coins of a composite product, as it is spread now. */
export const readComposition = (answer: unknown): Composition[] =>
  inFractions(recordsOf(dataOf(answer).records).map(readCoinShare), ['weight']);

/** One order of a batch. */
export interface StakeOrder {
  coin: string;
  product_id: string;
  amount: string;
  unique_id: string;
  /** Locks the money for another term at the end of each. */
  repeat: boolean;
}

/** Records and days are dated by `time` or by `timestamp`: no two lists agree. */
const dated =
  <Row>(read: (data: Data) => Row) =>
  (answer: unknown): Row => {
    const data = dataOf(answer);
    return read({ ...data, time: data.time ?? data.timestamp });
  };

const readToldRecord = dated(
  definePartialRecord({
    id: id(),
    op_type: word(StakingOpType),
    coin: id(),
    amount: figureText(),
    /** Of the next profit, when it is due. */
    time: time(),
    product_id: id(),
    /** Under which the app sent it. */
    unique_id: text(),
    /** A fraction a year, of profits. */
    apr: rate,
    /** What sellers of the future were paid in that time, of arbitrage products: a fraction. */
    funding_rate: rate,
    /** The stake that a record is about; of running stakes also how they end. */
    txid: text(),
    /** What leaving early has cost: part of the amount. */
    fee: optional(figureText()),
    repeat: optional(flag()),
    estimated_end_time: optional(time()),
    /** What is still in it. */
    left_amount: optional(figureText()),
    /** The money was lent: it goes back to the fund, and what it has earned stays with the user. */
    is_trial_fund: optional(flag()),
    profit_amount: optional(figureText()),
    status: text(),
  }),
);
export type EarnRecord = ReturnType<typeof readToldRecord>;
/** Whatever moved money or profit. The kind gives the sign: amounts are positive. */
export const readRecord = (answer: unknown): EarnRecord => {
  const data = dataOf(answer);
  // A profit to come has the rate that is expected.
  const apr = data.op_type === StakingOpType.NEXT_PROFIT ? (data.expected_apr ?? data.apr) : data.apr;
  return readToldRecord({ ...data, apr });
};

/** Pages count from 1. */
export interface EarnPage<Row> {
  records: readonly Row[];
  /** How many rows there are in all isn't always known. */
  pagination: { cur_page: number; total_rows: number };
}

const readToldDay = dated(
  definePartialRecord({
    /** A moment of it, mostly its midnight. */
    time: time(),
    amount: figureText(),
    records: list(readRecord),
  }),
);
export type ProfitDay = ReturnType<typeof readToldDay>;
const isPaid = ({ op_type }: EarnRecord) => op_type === 'issue_profit';
/** What of some records the user has got. */
export const paidBy = (records: readonly EarnRecord[]): string =>
  SafeDecimal.sum(0, ...records.filter(isPaid).map(({ amount }) => amount)).toFixed();
/** The profits of one day, in the time zone that was asked for. What it doesn't tell itself, its records do. */
export const readProfitDay = (answer: unknown): ProfitDay => {
  const day = readToldDay(answer);
  const first = day.records.find(isPaid) ?? day.records[0];
  if (!first) return day;
  return {
    ...day,
    time: Number.isNaN(day.time) ? first.time : day.time,
    amount: day.amount === 'NaN' ? paidBy(day.records) : day.amount,
  };
};

/** How a composite product has moved its money at a time. */
const readToldRebalancing = definePartialRecord({
  timestamp: time(),
  /** Shares of the money, as fractions. */
  records: list(
    definePartialRecord({
      product_id: id(),
      product_name: id(),
      weight_before: rate,
      weight_after: rate,
      /** By which the money was moved. */
      latest_funding_rate: fromPercent,
    }),
  ),
});
export type Rebalancing = ReturnType<typeof readToldRebalancing>;
export const readRebalancing = (answer: unknown): Rebalancing => {
  const told = readToldRebalancing(answer);
  return { ...told, records: inFractions(told.records, ['weight_before', 'weight_after']) };
};

export const readConfig = definePartialRecord({
  old_aum_rate: rate,
  bonus_order_invest_min: optional(figureText()),
  product_card_apr_display_mode: text(),
  vip_level_benefits: text(),
  vip_questionnaire_link: text(),
});
export type AumRateConfig = ReturnType<typeof readConfig>;

const couponStates = ['unused', 'using', 'settling', 'settled', 'expired'] as const;
export type BonusCouponState = (typeof couponStates)[number];
export const readCoupon = definePartialRecord({
  txid: id(),
  product_id: text(),
  /** A product's rate is multiplied by 1 + this; left out where the coupon adds nothing. */
  bonus_rate: textOr('0'),
  use_time: optional(time()),
  effective_days: figure(),
  maturity_time: optional(time()),
  state: word(couponStates),
  /** Until when it can be applied, to which products, and up to which amount. */
  expire_time: optional(time()),
  supported_product_ids: optional(textList()),
  max_amount: bound(),
});
export type BonusCoupon = ReturnType<typeof readCoupon>;
