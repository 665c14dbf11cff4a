import { getPriceInterverArr } from '@/base/trade/gridLines';
import { getPerGridValume } from '@/bot/grid/volume';
import { calculateLiquidationPrice } from '@/bot/loanGrid/liquidationPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { printSpeedup } from '../timesOf';

const range = { top: '200', bottom: '100', count: '500', gridType: 'geometric' };
/** Loan of the grid in the quote coin. */
const borrowed = '3000';
/** Price in the field after a keystroke. It changes each time, so that only the grid's levels can be cached. */
const priceAt = (keystroke: number) => (150 + (keystroke % 40)).toFixed();

const optimized = (keystroke: number) => {
  const price = priceAt(keystroke);
  const perVolume = getPerGridValume(range, { base: 0, quote: 6000, price });
  const liquidation = calculateLiquidationPrice(range, { price, perVolume, borrowed, trend: 'long' });
  return typeof liquidation === 'object' ? liquidation.at : undefined;
};

const sum = (lines: SafeDecimal[]) => lines.reduce((all, line) => all.plus(line), new SafeDecimal(0));

/** Naive implementation: calculates each grid line as a power, and adds up the balance again for each line. */
const naive = (keystroke: number) => {
  const price = new SafeDecimal(priceAt(keystroke));
  const steps = Number(range.count) - 1;
  const ratio = new SafeDecimal(range.top).div(range.bottom).pow(new SafeDecimal(1).div(steps));
  const levels = Array.from({ length: steps + 1 }, (_, i) => ratio.pow(i).times(range.bottom));
  const distances = levels.map((level) => level.minus(price).abs());
  const nearest = SafeDecimal.min(...distances);
  const nearestIndex = distances.findIndex((distance) => distance.equals(nearest));
  const volume = new SafeDecimal(6000).div(
    sum(levels.slice(0, nearestIndex)).plus(price.times(steps - nearestIndex)),
  );
  // Buys at each line on the way down, until the balance is worth no more than the debt.
  for (let line = nearestIndex; line >= 0; line -= 1) {
    const quote = sum(levels.slice(0, line)).times(volume);
    const liquidationPrice = new SafeDecimal(borrowed).minus(quote).div(volume.times(steps - line));
    if (line === 0 || liquidationPrice.greaterThan(levels[line - 1] ?? 0)) return liquidationPrice.toFixed();
  }
  return undefined;
};

/** Measures what a form calculates at each keystroke in its price field: the size of each trade, and the liquidation price. */
export const measureGridForm = () => {
  const [ours, plain] = [Number(optimized(1)), Number(naive(1))];
  if (!(Math.abs(ours - plain) < 1e-9)) throw new Error(`Both ways must agree: ${ours}, ${plain}`);
  // Verifies that the measured grid has all its lines.
  if (getPriceInterverArr('200', '100', 500, 'geometric').length !== 500) throw new Error('No grid');
  printSpeedup(
    { name: 'a grid of 500 lines at a new price', run: optimized, runs: 200 },
    { name: 'line by line', run: naive, runs: 5 },
    // At least 20 times as fast.
    20,
  );
};
