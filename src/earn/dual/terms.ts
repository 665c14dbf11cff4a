import {
  bound,
  count,
  type Data,
  dataOf,
  definePartialRecord,
  type Field,
  figureText,
  flag,
  id,
  optional,
  part,
  recordsOf,
  text,
  textOf,
  time,
  toEnumValue,
  word,
} from '@/network/answer/fields';
import { knownEntries } from '@/network/answer/knownEntries';
import { named } from '@/network/named';

// What the service of dual investments speaks of: one coin of a pair is put in at a strike price, and at the end comes
// back with interest, or as the other coin. Amounts, prices and ratios are decimal texts, "NaN" where one is missing that its
// record should have; times are milliseconds.

/** The coin that is put in: the base coin, or the one that it is priced in. */
export const DualCoinType = { base: 'DUAL_BASE', currency: 'DUAL_CURRENCY' } as const;
export type DualCoinType = (typeof DualCoinType)[keyof typeof DualCoinType];
const sideIn = (value: unknown): DualCoinType | undefined => {
  const known = toEnumValue(DualCoinType, value);
  return known === 'unknown' ? undefined : known;
};
export const side = (): Field<DualCoinType | undefined> => ({ read: sideIn });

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
const extra = optional(
  part((data): DualExtra => ({
    ...data,
    activity_type: textOf(data.activity_type),
    activity_id: textOf(data.activity_id),
    extra_profit_mul: textOf(data.extra_profit_mul),
  })),
);

const precisions = { base_precision: count(), currency_precision: count() };

const readProductFields = definePartialRecord({
  product_id: id(),
  base: id(),
  /** What indexes are priced in: not always a coin. */
  quote: id(),
  currency: id(),
  strike: figureText(),
  base_profit: figureText(),
  profit_cos_ratio: figureText(),
  expire_time: time(),
  extra,
  start_time: optional(time()),
  end_time: optional(time()),
  invest_min: optional(figureText()),
  invest_max: bound(),
  ...precisions,
  /** Users may lose more than the interest. */
  is_risk: optional(flag()),
  /** Of a product for VIPs: what others would get. */
  regular_profit_cos_ratio: optional(figureText()),
});

/** A product as it travels. */
export type DualProductRecord = ReturnType<typeof readProductFields> & { dual_type: DualCoinType };

/** What the yearly rate is worked out from. */
export type RateSource = Pick<
  DualProductRecord,
  'base_profit' | 'profit_cos_ratio' | 'expire_time' | 'extra'
>;

/** Nobody can choose a product that doesn't tell its side, its price, its end or what it pays: it is left out. */
export const readProducts = (products: unknown): DualProductRecord[] =>
  knownEntries(recordsOf(products), (data) => {
    const product = readProductFields(data);
    const dual_type = sideIn(data.dual_type);
    const { strike, base_profit, profit_cos_ratio, expire_time } = product;
    const isWhole = ![strike, base_profit, profit_cos_ratio, expire_time].some((told) =>
      Number.isNaN(Number(told)),
    );
    return isWhole && dual_type ? { ...product, dual_type } : undefined;
  });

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

const readPrice = definePartialRecord({
  product_id: id(),
  base_profit: figureText(),
  profit_cos_ratio: figureText(),
});
export type DualPrice = ReturnType<typeof readPrice>;
export const readPrices = (prices: unknown): DualPrice[] =>
  recordsOf(prices)
    .map(readPrice)
    .filter(
      ({ base_profit, profit_cos_ratio }) => !Number.isNaN(Number(base_profit) * Number(profit_cos_ratio)),
    );

/** The coin that was put in. Figures count in it, so that without it there are none. */
const withSide =
  <Row>(read: (data: Data) => Row) =>
  (answer: unknown): Row & { dual_type: DualCoinType | 'unknown' } => {
    const data = dataOf(answer);
    const dual_type = sideIn(data.dual_type);
    if (dual_type) return { ...read(data), dual_type };
    const others = Object.entries(data).filter(
      ([name]) => !/(amount|filled|settlement|ratio|profit|redemption)$/.test(name),
    );
    return { ...read(Object.fromEntries(others)), dual_type: 'unknown' };
  };

/** What was put in, and what leaving early pays. */
export const readRedemption = withSide(
  definePartialRecord({
    base_amount: optional(figureText()),
    currency_amount: optional(figureText()),
    redeem_base_amount: optional(figureText()),
    redeem_currency_amount: optional(figureText()),
  }),
);
export type DualRedemption = ReturnType<typeof readRedemption>;

/** One dual investment: made by hand, or a cycle of a bot. */
export const readOrder = withSide(
  definePartialRecord({
    client_dual_id: id(),
    /** The id of the request that has made it. */
    client_order_id: text(),
    base: id(),
    quote: text(),
    currency: id(),
    invest_tag: optional(word(DualInvestTag)),
    product_id: id(),
    strike: figureText(),
    /** The index price when it was made. */
    index: optional(figureText()),
    /** The index price at its end. */
    delivery_price: optional(figureText()),
    create_time: time(),
    expire_time: time(),
    redeem_time: optional(time()),
    base_profit: figureText(),
    base_settle_ratio: figureText(),
    currency_settle_ratio: figureText(),
    /** The investment in the base coin, whichever was put in. */
    dual_filled: figureText(),
    base_filled: optional(figureText()),
    currency_filled: optional(figureText()),
    base_settlement: optional(figureText()),
    currency_settlement: optional(figureText()),
    ...precisions,
    investment_state: word(DualInvestmentStatus),
    settlement_state: word(DualSettlementStatus),
    redeem_state: text(),
    redemption: optional(part(readRedemption)),
    redeem_base_amount: optional(figureText()),
    redeem_currency_amount: optional(figureText()),
    extra,
  }),
);
export type DualOrderRecord = ReturnType<typeof readOrder>;

const { INIT, SUBMITTED, CONFIRMED, PARTIAL_FILLED } = DualInvestmentStatus;
/** The states of an investment whose money isn't all in it yet. */
export const placing: ReadonlySet<string> = new Set([INIT, SUBMITTED, CONFIRMED, PARTIAL_FILLED]);
/** Until then a record tells what is filled so far, and nowhere how much was ordered. */
export const isBeingPlaced = ({
  investment_state,
  settlement_state,
}: Pick<DualOrderRecord, 'investment_state' | 'settlement_state'>): boolean =>
  placing.has(investment_state) && settlement_state === DualSettlementStatus.UNSETTLED;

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
