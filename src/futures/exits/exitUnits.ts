import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { getFuturesCoinPrecision } from '@/market/pair/getFuturesCoinPrecision';
import { SafeDecimal } from '@/network/number/SafeDecimal';

// An exit is a take-profit or a stop-loss: it closes a position. Users can enter its value in several units.

/** What an exit closes: the pair, and the coin of its margin. */
interface Market {
  symbol: Pick<ExchangeSymbol, 'precision' | 'quoteDisplay'>;
  coin: string;
}

/** What the value of an exit means. */
interface ExitUnit {
  /** A price of the pair. */
  isPrice: boolean;
  /** Money, which depends on the quantity that the exit closes. */
  isMoney: boolean;
  /** A distance from the best price: the exit follows the market, and its closing price isn't known in advance. */
  isTrailing: boolean;
  /**
   * The value that a user would enter for a profit as high as the margin: 100 in percent, or the whole margin in money. Dividing
   * any other value by it gives the return on the margin: with a margin of 50 USDT, both "20 %" and "10 USDT" are a return of
   * 0.2. Undefined for units that don't measure the profit.
   */
  fullReturn: (margin: SafeDecimal) => SafeDecimal | undefined;
  /** Maximum decimals of the value. */
  decimals: (market: Market) => number;
  /** Follows the value in texts. */
  suffix: (market: Market) => string;
  /** Format of the service for one-click positions. */
  stored: {
    mode: string;
    /** Stored value of a typed 1. */
    factor: number;
    /** Losses are negative. */
    isSigned: boolean;
  };
}

const percent = { decimals: () => 2, suffix: () => '%' };

/** A new unit is an entry here. The compiler then asks for its texts, and for its place in the menu of units. */
export const exitUnits = {
  price: {
    isPrice: true,
    isMoney: false,
    isTrailing: false,
    fullReturn: () => undefined,
    decimals: ({ symbol }) => symbol.precision,
    suffix: ({ symbol }) => ` ${symbol.quoteDisplay}`,
    stored: { mode: 'simple_price', factor: 1, isSigned: false },
  },
  /** Return on the margin. */
  percent: {
    isPrice: false,
    isMoney: false,
    isTrailing: false,
    fullReturn: () => new SafeDecimal(100),
    ...percent,
    stored: { mode: 'simple_rate', factor: 0.01, isSigned: true },
  },
  /** Profit, or loss of a stop-loss. */
  amount: {
    isPrice: false,
    isMoney: true,
    isTrailing: false,
    fullReturn: (margin) => margin,
    decimals: ({ coin }) => getFuturesCoinPrecision(coin),
    suffix: ({ coin }) => ` ${coin}`,
    stored: { mode: 'simple_amount', factor: 1, isSigned: true },
  },
  trailing: {
    isPrice: false,
    isMoney: false,
    isTrailing: true,
    fullReturn: () => undefined,
    ...percent,
    stored: { mode: 'simple_trailing', factor: 0.01, isSigned: false },
  },
} as const satisfies Record<string, ExitUnit>;

export type ExitUnitName = keyof typeof exitUnits;

const isUnitName = (name: string): name is ExitUnitName => name in exitUnits;
export const exitUnitNames = Object.keys(exitUnits).filter(isUnitName);
