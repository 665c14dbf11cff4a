import {
  type Data,
  defineRecord,
  type Field,
  id,
  optional,
  optionalLimit,
  optionalNested,
  requireList,
  text,
  textList,
  time,
  toOptionalNumber,
} from '@/network/answer/fields';
import { maxDecimals } from '@/network/number/maxDecimals';

/** Decimal strings. A missing one means no limit. */
interface LimitRange {
  min?: string;
  max?: string;
}

/**
 * Limits of an order:
 * - `price`
 * - `amount`: quantity in the base coin
 * - `cost`: value in the quote coin
 * - `spending`: value of a market buy in the quote coin
 * - `dumping`: quantity of a market sell in the base coin
 */
export type SymbolLimit = Partial<Record<'price' | 'amount' | 'cost' | 'spending' | 'dumping', LimitRange>>;

/** A pair as the servers send it in the market lists. */
export interface MarketRecord {
  symbol: string;
  base: string;
  quote: string;
  /** Such as "BTC/USDT". */
  display_name?: string;
  /** Undefined if the server omits it. */
  price_precision?: number;
  /** Decimals of quantities. `maxDecimals` if the server omits them. */
  amount_precision: number;
  /** Decimals of values in the quote coin. `maxDecimals` if the server omits them. */
  cost_precision: number;
  limits?: SymbolLimit;
  /** Such as "innovative" or "leveraged_tokens". */
  tags?: string[];
  /** Start and end of trading, in milliseconds. */
  online_at?: number;
  off_at?: number;
  /** Maximum price impact of a limit or a market order of a perpetual, as a fraction. */
  max_impact_limit?: string;
  max_impact_market?: string;
  /** Liquidation fee of a perpetual, as a fraction of the position's value. */
  liquidation_fee_rate?: string;
}

const optionalDecimals: Field<number | undefined> = {
  read: (value) => {
    const count = toOptionalNumber(value);
    return count !== undefined && Number.isInteger(count) && count >= 0 ? count : undefined;
  },
};
const decimals: Field<number> = { read: (value) => optionalDecimals.read(value) ?? maxDecimals };
const optionalTime = optional(time());

const range = optionalNested(defineRecord({ min: optionalLimit(), max: optionalLimit() }));

const readRecord: (data: Data) => MarketRecord = defineRecord({
  symbol: id(),
  base: id(),
  quote: id(),
  display_name: text(),
  price_precision: optionalDecimals,
  amount_precision: decimals,
  cost_precision: decimals,
  limits: optionalNested(
    defineRecord({ price: range, amount: range, cost: range, spending: range, dumping: range }),
  ),
  tags: textList(),
  online_at: optionalTime,
  off_at: optionalTime,
  max_impact_limit: text(),
  max_impact_market: text(),
  liquidation_fee_rate: text(),
});

/** Reads the pairs of a market list. Skips records without a key or a coin instead of failing. */
export const readMarketRecords = (list: unknown): MarketRecord[] =>
  requireList(list)
    .map(readRecord)
    .filter(({ symbol, base, quote }) => symbol && base && quote);
