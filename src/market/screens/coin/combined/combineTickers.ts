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
/** Of a still smaller price, in steps of two: fewer digits than four would hide most of its moves. */
const decimalsBelow = (ratio: SafeDecimal) => Math.max(10, 2 * Math.ceil((3 - ratio.e) / 2));

type Leg = Pick<Ticker, 'base' | 'latest' | 'changePercent'>;

const ratioOf = (base: Numeric, quote: Numeric) => new SafeDecimal(base).div(quote);

/** With how many decimals the price of one coin in another is written. */
export const combinedDecimals = (base: Leg, quote: Leg): number => {
  const ratio = ratioOf(base.latest, quote.latest);
  return steps.find(({ above }) => ratio.greaterThan(above))?.decimals ?? decimalsBelow(ratio);
};

/** The ticker of two coins that need not be traded against each other, by what each is worth in USDT. */
export const combineTickers = (base: Leg, quote: Leg, decimals: number): Ticker => {
  const latest = ratioOf(base.latest, quote.latest).toDecimalPlaces(decimals, SafeDecimal.ROUND_HALF_UP);
  // Not by the price: rounded ones can be further apart than the change is large.
  const change = ratioOf(1 + base.changePercent, 1 + quote.changePercent).minus(1);
  const changePercent = change.toDecimalPlaces(4, SafeDecimal.ROUND_HALF_UP).toNumber();
  return {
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

/** The live price of one coin in another, its decimals, which stay while the page stands, and the price before rounding. */
export const useCombinedTicker = (
  base: string,
  quote: string,
  isActive = true,
): [ticker: Ticker | undefined, decimals: number, exact?: number] => {
  const first = useTicker({ base, quote: 'USDT', isActive, interval: 1000 });
  const second = useTicker({ base: quote, quote: 'USDT', isActive, interval: 1000 });
  const [chosen, setChosen] = useState<number>();
  if (!isPriced(first) || !isPriced(second)) return [undefined, chosen ?? 8];
  const decimals = chosen ?? combinedDecimals(first, second);
  if (chosen === undefined) setChosen(decimals);
  return [combineTickers(first, second, decimals), decimals, first.latest / second.latest];
};
