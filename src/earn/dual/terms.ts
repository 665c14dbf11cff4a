import {
  type Data,
  decimalTextField,
  definePartialRecord,
  enumValue,
  type Field,
  flag,
  id,
  nested,
  numberOrUndefined,
  optional,
  optionalLimit,
  text,
  time,
  toEnumValue,
  toOptionalText,
  toRecordList,
  toRecordOrEmpty,
} from '@/network/answer/fields';
import { knownEntries } from '@/network/answer/knownEntries';
import { stringEnum } from '@/network/stringEnum';

// Records of dual investments: the user invests one coin of a pair at a strike price. At the end it is paid back with interest,
// or converted to the other coin. Amounts, prices and ratios are decimal strings, "NaN" if a required one is missing. Times are
// in milliseconds.
//
// The server's names for a pair:
// - `base`: the coin that is sold or bought at the strike price, such as BTC
// - `currency`: the coin that pays for it, such as USDT. Comments call it the quote coin.
// - `quote`: the currency of the index price, such as "USDXO" for US dollars. It isn't always a coin.
//
// The server splits the yield of the whole term into two factors: `base_profit` × `profit_cos_ratio`, such as 0.01 × 1.2 for 1.2%.
// Only the second one has variants, for VIP users and for activities.

/** The invested coin. The base coin is sold at the strike price, the quote coin (`currency`) buys the base coin. */
export const DualCoinType = { base: 'DUAL_BASE', currency: 'DUAL_CURRENCY' } as const;
export type DualCoinType = (typeof DualCoinType)[keyof typeof DualCoinType];
const toSide = (value: unknown): DualCoinType | undefined => {
  const coinType = toEnumValue(DualCoinType, value);
  return coinType === 'unknown' ? undefined : coinType;
};
export const side = (): Field<DualCoinType | undefined> => ({ read: toSide });

/**
 * How an investment was made:
 * - `dualCoin`: by the user, who has chosen the product
 * - `takeProfitAuto`, `dualCoinAuto`: by a bot that reinvests its payouts. The first starts by selling the base coin, the second by
 *   buying it.
 * - `autoManualTakeProfit`, `autoManualBuytheDip`: by a bot that sells or buys the base coin only once
 *
 * The app doesn't create investments of the other kinds, but posts and records can contain them.
 */
export const DualInvestTag = stringEnum(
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

/** `user_first`: activity with a higher rate for the user's first investment. */
export const DCMActivityType = stringEnum('user_first');

/** Terms that an activity adds to a product. */
export interface DualExtra {
  activity_type?: string;
  activity_id?: string;
  /** Factor for the rate of a user's first investment. */
  extra_profit_mul?: string;
  /** Further fields of the activity, which are sent back with the investment. */
  [further: string]: unknown;
}
const extra = optional(
  nested((data): DualExtra => ({
    ...data,
    activity_type: toOptionalText(data.activity_type),
    activity_id: toOptionalText(data.activity_id),
    extra_profit_mul: toOptionalText(data.extra_profit_mul),
  })),
);

const precisions = { base_precision: numberOrUndefined(), currency_precision: numberOrUndefined() };

const readProductFields = definePartialRecord({
  product_id: id(),
  base: id(),
  /** Currency of the index price, such as US dollars: not always a coin. */
  quote: id(),
  /** The quote coin that is invested or paid out. */
  currency: id(),
  strike: decimalTextField(),
  /** Factors of the yield: see above. */
  base_profit: decimalTextField(),
  profit_cos_ratio: decimalTextField(),
  expire_time: time(),
  extra,
  /** The app doesn't use these two: the term ends at `expire_time`. */
  start_time: optional(time()),
  end_time: optional(time()),
  /** In the invested coin. */
  invest_min: optional(decimalTextField()),
  invest_max: optionalLimit(),
  ...precisions,
  /** The strike is close to the market price, so that a conversion is likely. */
  is_risk: optional(flag()),
  /** Only in VIP products: the `profit_cos_ratio` for regular users, for comparison. */
  regular_profit_cos_ratio: optional(decimalTextField()),
});

/** A product as sent by the server. */
export type DualProductRecord = ReturnType<typeof readProductFields> & { dual_type: DualCoinType };

/** Fields from which the yearly rate is calculated. */
export type RateSource = Pick<
  DualProductRecord,
  'base_profit' | 'profit_cos_ratio' | 'expire_time' | 'extra'
>;

/** Leaves out products without a side, price, end or yield. */
export const readProducts = (products: unknown): DualProductRecord[] =>
  knownEntries(toRecordList(products), (data) => {
    const product = readProductFields(data);
    const dual_type = toSide(data.dual_type);
    const { strike, base_profit, profit_cos_ratio, expire_time } = product;
    const isComplete = ![strike, base_profit, profit_cos_ratio, expire_time].some((fieldValue) =>
      Number.isNaN(Number(fieldValue)),
    );
    return isComplete && dual_type ? { ...product, dual_type } : undefined;
  });

export interface AnnualizedInfo {
  /** Fraction with all decimals. */
  annualizedValue: string;
  /** Fraction with 5 decimals. */
  annualizedRate: string;
  /** "+12.345%" */
  annualized: string;
}

export interface DualProduct extends DualProductRecord, AnnualizedInfo {
  /** The `profit_cos_ratio` that the server has sent. That of this object is multiplied by the boost of an activity. */
  origin_profit_cos_ratio: string;
  /** Yield of the whole term, as a fraction. */
  profitRatio: string;
  isVipProduct: boolean;
}

const readYield = definePartialRecord({
  product_id: id(),
  base_profit: decimalTextField(),
  profit_cos_ratio: decimalTextField(),
});
/** The two factors of a product's current yield, which the server calls its price. */
export type DualYield = ReturnType<typeof readYield>;
export const readYields = (prices: unknown): DualYield[] =>
  toRecordList(prices)
    .map(readYield)
    .filter(
      ({ base_profit, profit_cos_ratio }) => !Number.isNaN(Number(base_profit) * Number(profit_cos_ratio)),
    );

/** Adds the side, which determines the coin of all amounts. If it is unknown, the amounts are dropped. */
const parseWithSide =
  <Row>(parse: (data: Data) => Row) =>
  (response: unknown): Row & { dual_type: DualCoinType | 'unknown' } => {
    const data = toRecordOrEmpty(response);
    const dual_type = toSide(data.dual_type);
    if (dual_type) return { ...parse(data), dual_type };
    // Drops amounts, yields and payouts, such as `base_amount`, `dual_filled` and `base_settlement`. If a new field with an amount
    // has another ending, add it here.
    const fieldsWithoutAmounts = Object.entries(data).filter(
      ([name]) => !/(amount|filled|settlement|ratio|profit|redemption)$/.test(name),
    );
    return { ...parse(Object.fromEntries(fieldsWithoutAmounts)), dual_type: 'unknown' };
  };

/** The invested amount, and what an early redemption would pay now. */
export const readRedemption = parseWithSide(
  definePartialRecord({
    base_amount: optional(decimalTextField()),
    currency_amount: optional(decimalTextField()),
    redeem_base_amount: optional(decimalTextField()),
    redeem_currency_amount: optional(decimalTextField()),
  }),
);
export type DualRedemption = ReturnType<typeof readRedemption>;

/** One dual investment: a single one, or one round of a bot. */
export const readOrder = parseWithSide(
  definePartialRecord({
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
    ...precisions,
    investment_state: enumValue(DualInvestmentStatus),
    settlement_state: enumValue(DualSettlementStatus),
    redeem_state: text(),
    redemption: optional(nested(readRedemption)),
    /** Payout of an early redemption that has taken place. */
    redeem_base_amount: optional(decimalTextField()),
    redeem_currency_amount: optional(decimalTextField()),
    extra,
  }),
);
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
