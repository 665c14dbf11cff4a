import { gridLevels } from '@/bot/grid/levels';
import { getPerGridValume } from '@/bot/grid/volume';
import { calculateLiquidationPrice } from '@/bot/loanGrid/liquidationPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { printSpeedup } from '../timesOf';

const rangeAt = (keystroke: number) => ({
  top: (200 + keystroke / 100).toFixed(2),
  bottom: '100',
  count: '500',
  gridType: 'geometric',
});

/** Each keystroke changes the range, so that no cached grid lines can be used. */
const calculate = (keystroke: number) => {
  const [range, price] = [rangeAt(keystroke), '150'];
  const perVolume = getPerGridValume(range, { base: 0, quote: 6000, price });
  return calculateLiquidationPrice(range, { price, perVolume, borrowed: '3000', trend: 'long' });
};

/** Reference: only the grid lines, each calculated as a power. */
const reference = (keystroke: number) => {
  const { top, bottom, count } = rangeAt(keystroke);
  const steps = Number(count) - 1;
  const ratio = new SafeDecimal(top).div(bottom).pow(new SafeDecimal(1).div(steps));
  return Array.from({ length: steps + 1 }, (_, i) => ratio.pow(i).times(bottom));
};

/** Measures what a form calculates at each keystroke in its "Highest price" field. */
export const measureTypedRange = () => {
  const [ours, plain] = [Number(gridLevels(rangeAt(1))?.levels[250]), Number(reference(1)[250])];
  if (!(Math.abs(ours - plain) < 1e-9)) throw new Error(`Both ways must agree: ${ours}, ${plain}`);
  printSpeedup(
    { name: 'a grid of 500 lines while its range is typed', run: calculate, runs: 50 },
    { name: 'its lines alone, by powers,', run: reference, runs: 5 },
    // All of the form's calculations together must be at least 4 times as fast as the powers alone.
    4,
  );
};
