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
   * Multiplied by the return on the margin, it gives the value. With a margin of 50 USDT, a return of 0.2 is 0.2 × 100 = 20 %, or
   * 0.2 × 50 = 10 USDT. Undefined for units that don't measure the profit.
   */
  returnFactor: (margin: SafeDecimal) => SafeDecimal | undefined;
  /** Maximum decimals of the value. */
  decimals: (market: Market) => number;
  /** Follows the value in texts. */
  suffix: (market: Market) => string;
  /** Format of the server's records of one-click positions. */
  stored: {
    /** Their field `mode`, which isn't the `ExitMode` of the app. */
    unit: string;
    /** Stored value of a typed 1. */
    factor: number;
    hasNegativeLosses: boolean;
  };
}

const percent = { decimals: () => 2, suffix: () => '%' };

/** A new unit is an entry here. The compiler then asks for its texts, and for its place in the menu of units. */
export const exitUnits = {
  price: {
    isPrice: true,
    isMoney: false,
    isTrailing: false,
    returnFactor: () => undefined,
    decimals: ({ symbol }) => symbol.precision,
    suffix: ({ symbol }) => ` ${symbol.quoteDisplay}`,
    stored: { unit: 'simple_price', factor: 1, hasNegativeLosses: false },
  },
  /** Return on the margin. */
  percent: {
    isPrice: false,
    isMoney: false,
    isTrailing: false,
    returnFactor: () => new SafeDecimal(100),
    ...percent,
    stored: { unit: 'simple_rate', factor: 0.01, hasNegativeLosses: true },
  },
  /** Profit, or loss of a stop-loss. */
  amount: {
    isPrice: false,
    isMoney: true,
    isTrailing: false,
    returnFactor: (margin) => margin,
    decimals: ({ coin }) => getFuturesCoinPrecision(coin),
    suffix: ({ coin }) => ` ${coin}`,
    stored: { unit: 'simple_amount', factor: 1, hasNegativeLosses: true },
  },
  trailing: {
    isPrice: false,
    isMoney: false,
    isTrailing: true,
    returnFactor: () => undefined,
    ...percent,
    stored: { unit: 'simple_trailing', factor: 0.01, hasNegativeLosses: false },
  },
} as const satisfies Record<string, ExitUnit>;

export type ExitUnitName = keyof typeof exitUnits;

const isUnitName = (name: string): name is ExitUnitName => name in exitUnits;
export const exitUnitNames = Object.keys(exitUnits).filter(isUnitName);
