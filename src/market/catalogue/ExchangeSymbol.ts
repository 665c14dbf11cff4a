import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { ExchangeSymbolType } from '@/network/edition/edition';
import type { MarketRecord, SymbolLimit } from './MarketRecord';

/** A tradable pair. The catalogue owns it; everybody else only reads it. */
export interface ExchangeSymbol {
  /** The pair's key: "ETH/USDT", "BTC.PERP/USDT", "USDT.PERP/BTC" for the coin-margined perpetual of BTC. */
  symbol: string;
  /** Coin codes of the servers. The base of a perpetual ends in ".PERP". */
  base: string;
  quote: string;
  baseDisplay: string;
  quoteDisplay: string;
  /** Decimals of prices, by which they are cut. `writtenDecimals` says how many are written. */
  precision: number;
  /** Nobody told them: there are enough that no price is cut. */
  isPrecisionUntold?: true;
  /** Decimals of quantities in the base coin. */
  amount: number;
  /** Decimals of values in the quote coin. */
  precisionCost?: number;
  limit?: SymbolLimit;
  tags?: readonly string[];
  symbolType?: keyof typeof ExchangeSymbolType;
  /** A leveraged token. */
  isLeverage?: boolean;
  /** True when absent. */
  isSpot?: boolean;
  options?: { futuresMode?: GridFuturesMode };
  /** When the pair was listed, in milliseconds. */
  online_at?: number;
  /** When the pair leaves the market, once that is announced. */
  off_at?: number;
  /** The server's record as it came. */
  originData: Partial<MarketRecord>;
  /** The pair is not in the catalogue: this record was made from its key. */
  isDefault?: boolean;
}

export type SymbolMap = ReadonlyMap<string, ExchangeSymbol>;
