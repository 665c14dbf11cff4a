import { extraField, precisionFields, DualCoinType, DualInvestTag } from '@/earn/dual/terms';
import {
  decimalTextField,
  definePartialRecord,
  enumValue,
  id,
  nested,
  optional,
  optionalLimit,
  text,
  time,
  toEnumValue,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { stringEnum } from '@/network/stringEnum';

// The user's dual investments, as the server sends them. `terms` explains the names for the coins of a pair and for the yield.

export const DualInvestmentStatus = stringEnum(
  'INIT',
  'SUBMITTED',
  'CONFIRMED',
  'PARTIAL_FILLED',
  'FILLED',
  'CANCELLED',
  'REJECTED',
);
export type DualInvestmentStatus = keyof typeof DualInvestmentStatus;

/** `SETTLED` orders wait for the user to collect their payout. */
export const DualSettlementStatus = stringEnum('UNSETTLED', 'SETTLING', 'SETTLED', 'PAID');
export type DualSettlementStatus = keyof typeof DualSettlementStatus;

export const DualOrderRedeemState = stringEnum('REDEEMED');

const readRedemptionAmounts = definePartialRecord({
  base_amount: optional(decimalTextField()),
  currency_amount: optional(decimalTextField()),
  redeem_base_amount: optional(decimalTextField()),
  redeem_currency_amount: optional(decimalTextField()),
});
/** The invested amount, and what an early redemption would pay now. */
export const readRedemption = (response: unknown) => {
  const data = toRecordOrEmpty(response);
  const dual_type = toEnumValue(DualCoinType, data.dual_type);
  // Without the invested coin, it is unclear which of the amounts apply.
  return { ...readRedemptionAmounts(dual_type === 'unknown' ? {} : data), dual_type };
};
export type DualRedemption = ReturnType<typeof readRedemption>;

const readOrderTerms = definePartialRecord({
  client_dual_id: id(),
  /** Id of the request that created the order. */
  client_order_id: text(),
  base: id(),
  quote: text(),
  currency: id(),
  invest_tag: optional(enumValue(DualInvestTag)),
  product_id: id(),
  strike: decimalTextField(),
  /** Index price when the order was created. */
  index: optional(decimalTextField()),
  /** Index price at the end. The server can send 0 if there is none, as after an early redemption. */
  delivery_price: optionalLimit(),
  create_time: time(),
  expire_time: time(),
  redeem_time: optional(time()),
  ...precisionFields,
  investment_state: enumValue(DualInvestmentStatus),
  settlement_state: enumValue(DualSettlementStatus),
  redeem_state: text(),
  extra: extraField,
});

const readOrderAmounts = definePartialRecord({
  base_profit: decimalTextField(),
  /** Yields of the whole term as fractions, for payouts in the base coin and in the quote coin. */
  base_settle_ratio: decimalTextField(),
  currency_settle_ratio: decimalTextField(),
  /** Invested amount in the base coin, whichever coin was invested. */
  dual_filled: decimalTextField(),
  /** Invested amount in the invested coin: `base_filled` for "DUAL_BASE", `currency_filled` for "DUAL_CURRENCY". */
  base_filled: optional(decimalTextField()),
  currency_filled: optional(decimalTextField()),
  /** Payouts at the end. Only one of them is above 0. */
  base_settlement: optional(decimalTextField()),
  currency_settlement: optional(decimalTextField()),
  redemption: optional(nested(readRedemption)),
  /** Payout of an early redemption that has taken place. */
  redeem_base_amount: optional(decimalTextField()),
  redeem_currency_amount: optional(decimalTextField()),
});

/** One dual investment: a single one, or one round of a bot. */
export const readOrder = (response: unknown) => {
  const data = toRecordOrEmpty(response);
  const dual_type = toEnumValue(DualCoinType, data.dual_type);
  // Without the invested coin, it is unclear which of the amounts apply.
  return { ...readOrderTerms(data), ...readOrderAmounts(dual_type === 'unknown' ? {} : data), dual_type };
};
export type DualOrderRecord = ReturnType<typeof readOrder>;

const { INIT, SUBMITTED, CONFIRMED, PARTIAL_FILLED, FILLED, CANCELLED, REJECTED } = DualInvestmentStatus;
/** States in which an order isn't completely filled yet. */
export const placingStates: ReadonlySet<string> = new Set([INIT, SUBMITTED, CONFIRMED, PARTIAL_FILLED]);
/** While an order is being placed, its record contains only the amount filled so far, not the ordered one. */
export const isBeingPlaced = ({
  investment_state,
  settlement_state,
}: Pick<DualOrderRecord, 'investment_state' | 'settlement_state'>): boolean =>
  placingStates.has(investment_state) && settlement_state === DualSettlementStatus.UNSETTLED;

const cancelledStates: ReadonlySet<string> = new Set([CANCELLED, REJECTED]);
type Fill = Pick<DualOrderRecord, 'investment_state' | 'dual_filled'>;
const hasFill = ({ dual_filled }: Fill) => Number(dual_filled) > 0;
/** Whether an order was cancelled or rejected before any part of it was filled. */
export const hasFailed = (order: Fill): boolean =>
  cancelledStates.has(order.investment_state) && !hasFill(order);
/** Whether an order is filled, or was cancelled after a part of it was filled: that part stays invested. */
export const isInvested = (order: Fill): boolean =>
  order.investment_state === FILLED || (cancelledStates.has(order.investment_state) && hasFill(order));

export interface DualOrder extends DualOrderRecord {
  /** Calculated by the app, as the server only sends it for products: yield of the whole term ÷ `base_profit`. */
  profit_cos_ratio: string;
}

/** An entry of a list that mixes several kinds of orders. */
export interface StructuredOrder<Order = unknown> {
  /** "dual_manual" for single investments, "dual_auto" for bots. */
  actual_type: string;
  /** Variant of a bot, one of `StructuredCopyOrderType`. */
  cate_type?: string;
  data: Order;
}

export interface DualPage<Row> {
  has_more: boolean;
  next_token?: string;
  records: Row[];
}
