import type { GridFuturesMode } from '@/market/pair/GridFuturesMode';
import type { ExchangeSymbolType } from '@/network/edition/edition';
import type { MarketRecord, SymbolLimit } from './MarketRecord';

/** A tradable pair of the catalogue. Read-only outside the catalogue. */
export interface ExchangeSymbol {
  /** The pair's key: "ETH/USDT", "BTC.PERP/USDT", "USDT.PERP/BTC" for the coin-margined perpetual of BTC. */
  symbol: string;
  /** Coin codes as the servers write them. The base of a perpetual ends in ".PERP". */
  base: string;
  quote: string;
  /** Names of the coins for users. `quoteDisplay` is empty for spot pairs without a name from the server. */
  baseDisplay: string;
  quoteDisplay: string;
  /** Decimals to which prices are cut. For the number of decimals shown, see `displayedDecimals`. */
  precision: number;
  /** The server omits the precision: `precision` is then high enough that no price is cut. */
  isPrecisionUnknown?: true;
  /** Decimals of quantities in the base coin. */
  amount: number;
  /** Decimals of values in the quote coin. */
  precisionCost?: number;
  limit?: SymbolLimit;
  /** Tags of the server, such as "innovative". They group pairs in the market lists, and select rules for them. */
  tags?: readonly string[];
  symbolType?: keyof typeof ExchangeSymbolType;
  /** The base is a leveraged token, such as "BTC3P". */
  isLeverage?: boolean;
  /** False for perpetuals. Defaults to true. */
  isSpot?: boolean;
  /** `futuresMode`: kind of margin of a perpetual, "normal" or "coin_margin". Spot pairs have no options. */
  options?: { futuresMode?: GridFuturesMode };
  /** Listing time in milliseconds. */
  online_at?: number;
  /** Delisting time in milliseconds, once announced. */
  off_at?: number;
  /** The unchanged record of the server. */
  originData: Partial<MarketRecord>;
  /** The pair is missing from the catalogue: this record was created from its key. */
  isDefault?: boolean;
}

export type SymbolMap = ReadonlyMap<string, ExchangeSymbol>;
