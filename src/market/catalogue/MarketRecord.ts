import { ErrorGenerate } from '@/network/request/errors';
import { isRecord } from '@/network/values';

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
  price_precision: number;
  amount_precision: number;
  cost_precision: number;
  limits?: SymbolLimit;
  tags?: string[];
  online_at?: number;
  off_at?: number;
  /** "coin_margin" for coin-margined perpetuals. */
  futures_mode?: string;
  /** How far a limit or a market order may move the price of a perpetual, as fractions. */
  max_impact_limit?: string;
  max_impact_market?: string;
  /** The part of a perpetual position's value that its liquidation costs. */
  liquidation_fee_rate?: string;
}

const isMarketRecord = (value: unknown): value is MarketRecord =>
  isRecord(value) &&
  [value.symbol, value.base, value.quote].every((text) => typeof text === 'string' && text) &&
  [value.price_precision, value.amount_precision, value.cost_precision].every(Number.isInteger) &&
  (value.limits === undefined || isRecord(value.limits)) &&
  (value.tags === undefined || Array.isArray(value.tags));

/** The sound records of a market list. One damaged pair must not cost the user all others. */
export const readMarketRecords = (list: unknown): MarketRecord[] => {
  if (!Array.isArray(list)) throw ErrorGenerate.generateError(-1, 'The market list is no list', list);
  return list.filter(isMarketRecord);
};
