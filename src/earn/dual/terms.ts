import {
  decimalTextField,
  definePartialRecord,
  type Field,
  flag,
  id,
  nested,
  numberOrUndefined,
  optional,
  optionalLimit,
  time,
  toEnumValue,
  toOptionalText,
  toRecordList,
} from '@/network/answer/fields';
import { knownEntries } from '@/network/answer/knownEntries';
import { stringEnum } from '@/network/stringEnum';

// Products for dual investments: the user invests one coin of a pair at a strike price. At the end it is paid back with interest,
// or converted to the other coin. Amounts, prices and ratios are decimal strings, "NaN" if a required one is missing. Times are
// in milliseconds. For the user's investments, see `orders/orderTerms`.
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
export const extraField = optional(
  nested((data): DualExtra => ({
    ...data,
    activity_type: toOptionalText(data.activity_type),
    activity_id: toOptionalText(data.activity_id),
    extra_profit_mul: toOptionalText(data.extra_profit_mul),
  })),
);

export const precisionFields = {
  base_precision: numberOrUndefined(),
  currency_precision: numberOrUndefined(),
};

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
  extra: extraField,
  /** The app doesn't use these two: the term ends at `expire_time`. */
  start_time: optional(time()),
  end_time: optional(time()),
  /** In the invested coin. */
  invest_min: optional(decimalTextField()),
  invest_max: optionalLimit(),
  ...precisionFields,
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
