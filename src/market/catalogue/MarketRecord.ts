import {
  bound,
  countOf,
  type Data,
  defineRecord,
  type Field,
  id,
  optional,
  optionalPart,
  requireList,
  text,
  textList,
  time,
} from '@/network/answer/fields';
import { maxDecimals } from '@/network/number/maxDecimals';

/** Decimal texts. A side that is absent has no limit. */
interface LimitRange {
  min?: string;
  max?: string;
}

/**
 * What an order may be: its price, its quantity of the base coin, its value in the quote coin, what a market buy spends
 * of the quote coin, and what a market sell gives of the base coin.
 */
export type SymbolLimit = Partial<Record<'price' | 'amount' | 'cost' | 'spending' | 'dumping', LimitRange>>;

/** A pair as the market lists send it. */
export interface MarketRecord {
  symbol: string;
  base: string;
  quote: string;
  /** "BTC/USDT" */
  display_name?: string;
  /** Nothing where the server doesn't tell it. */
  price_precision?: number;
  amount_precision: number;
  cost_precision: number;
  limits?: SymbolLimit;
  tags?: string[];
  online_at?: number;
  off_at?: number;
  /** How far a limit or a market order may move the price of a perpetual, as fractions. */
  max_impact_limit?: string;
  max_impact_market?: string;
  /** The part of a perpetual position's value that its liquidation costs. */
  liquidation_fee_rate?: string;
}

const toldDecimals: Field<number | undefined> = {
  read: (value) => {
    const told = countOf(value);
    return told !== undefined && Number.isInteger(told) && told >= 0 ? told : undefined;
  },
};
const decimals: Field<number> = { read: (value) => toldDecimals.read(value) ?? maxDecimals };
const optionalTime = optional(time());

const range = optionalPart(defineRecord({ min: bound(), max: bound() }));

const readRecord: (data: Data) => MarketRecord = defineRecord({
  symbol: id(),
  base: id(),
  quote: id(),
  display_name: text(),
  price_precision: toldDecimals,
  amount_precision: decimals,
  cost_precision: decimals,
  limits: optionalPart(
    defineRecord({ price: range, amount: range, cost: range, spending: range, dumping: range }),
  ),
  tags: textList(),
  online_at: optionalTime,
  off_at: optionalTime,
  max_impact_limit: text(),
  max_impact_market: text(),
  liquidation_fee_rate: text(),
});

/** The pairs of a market list. One without a name must not cost the user all others. */
export const readMarketRecords = (list: unknown): MarketRecord[] =>
  requireList(list)
    .map(readRecord)
    .filter(({ symbol, base, quote }) => symbol && base && quote);
