import { useState } from 'react';
import type { Ticker } from '@/market/ticker/Ticker';
import { useTicker } from '@/market/ticker/useTicker';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const steps = [
  { above: 100, decimals: 2 },
  { above: 0.01, decimals: 4 },
  { above: 0.0001, decimals: 6 },
  { above: 0.000001, decimals: 8 },
];
/**
 * Decimals of even smaller prices, in steps of two, so that at least four digits remain: 14 for 0.00000000001234, whose exponent
 * `e` is -11.
 */
const decimalsBelowSteps = (ratio: SafeDecimal) => Math.max(10, 2 * Math.ceil((3 - ratio.e) / 2));

/** One of the two coins: `base` is its name, and `latest` its price in USDT. */
type Leg = Pick<Ticker, 'base' | 'latest' | 'changePercent'>;

const ratioOf = (base: Numeric, quote: Numeric) => new SafeDecimal(base).div(quote);

/** Number of decimals for the price of one coin in another. */
export const combinedDecimals = (base: Leg, quote: Leg): number => {
  const ratio = ratioOf(base.latest, quote.latest);
  return steps.find(({ above }) => ratio.greaterThan(above))?.decimals ?? decimalsBelowSteps(ratio);
};

/** Calculates the ticker of one coin in another from their prices in USDT. */
export const combineTickers = (base: Leg, quote: Leg, decimals: number): Ticker => {
  const latest = ratioOf(base.latest, quote.latest).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP);
  // Don't derive it from the rounded prices, whose rounding error can exceed the change.
  const change = ratioOf(1 + base.changePercent, 1 + quote.changePercent).minus(1);
  const changePercent = change.toDecimalPlaces(4, SafeDecimal.ROUND_HALF_UP).toNumber();
  return {
    // Placeholders: views of combined prices show only the latest price and its change.
    exchange: '',
    fullName: '',
    fiat: 0,
    symbol: `${base.base}/${quote.base}`,
    base: base.base,
    quote: quote.base,
    latest: latest.toNumber(),
    high: '0',
    low: '0',
    baseVol: '0',
    quoteVol: '0',
    changePercent,
    ntChangePercent: changePercent,
  };
};

const isPriced = (ticker?: Ticker): ticker is Ticker => ticker !== undefined && ticker.latest > 0;

/**
 * Live price of one coin in another, its number of decimals, which stays constant once both prices are known, and the exact
 * price. Ticker and exact price are undefined while loading.
 */
export const useCombinedTicker = (
  base: string,
  quote: string,
  isActive = true,
): [ticker: Ticker | undefined, decimals: number, exact?: number] => {
  const baseTicker = useTicker({ base, quote: 'USDT', isActive, interval: 1000 });
  const quoteTicker = useTicker({ base: quote, quote: 'USDT', isActive, interval: 1000 });
  const [fixedDecimals, setFixedDecimals] = useState<number>();
  if (!isPriced(baseTicker) || !isPriced(quoteTicker)) return [undefined, fixedDecimals ?? 8];
  const decimals = fixedDecimals ?? combinedDecimals(baseTicker, quoteTicker);
  if (fixedDecimals === undefined) setFixedDecimals(decimals);
  return [
    combineTickers(baseTicker, quoteTicker, decimals),
    decimals,
    baseTicker.latest / quoteTicker.latest,
  ];
};
