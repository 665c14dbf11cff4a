import { rate } from '@/earn/rateFields';
import {
  type Data,
  decimalTextField,
  definePartialRecord,
  enumValue,
  flag,
  id,
  list,
  optional,
  text,
  time,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// Transactions and profits of earn products, as the staking service records them. Amounts and rates are decimal strings, times are
// in milliseconds.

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
  /** Profit since the last payment, which isn't settled yet. Not a renewal, despite the name. */
  PROMOTE_RESTAKE: 'promote_recur',
} as const;
export type StakingOpType = (typeof StakingOpType)[keyof typeof StakingOpType];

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
    /** Whether the stake is renewed at the end of its term. */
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
