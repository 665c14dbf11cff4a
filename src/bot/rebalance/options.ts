import { $st } from '@/base/texts/translate';
import { inSeconds } from '@/network/clock/spans';
import { ratioText } from '@/network/number/ratioText';

interface Option {
  title: string;
  value: string;
}

const percentOption = (value: string): Option => ({
  title: ratioText(value),
  value,
});

/** Deviations from the chosen shares at which a portfolio is rebalanced, as fractions. */
export const getThresholdRatioItems = (): Option[] =>
  ['0.0025', '0.005', '0.0075', '0.01', '0.02', '0.03', '0.04', '0.05'].map(percentOption);

/** Returns of the whole portfolio at which the mode "momentum" rebalances it, as fractions. */
export const getMomentumThresholdRorItems = (): Option[] =>
  ['0.01', '0.03', '0.05', '0.1', '0.15', '0.2', '0.25', '0.3'].map(percentOption);

const { minute, hour, day } = inSeconds;

/** Intervals at which the mode "momentum" rebalances, in seconds. */
export const getMomentumPeriodItems = (): Option[] => [
  { title: `15${$st('strateg_Min')}`, value: String(15 * minute) },
  ...[1, 4, 6, 8, 12].map((count) => ({
    title: `${count}${$st('strateg_Hour')}`,
    value: String(count * hour),
  })),
  ...[1, 7].map((count) => ({
    title: `${count}${$st('grid_order_lasting_day')}`,
    value: String(count * day),
  })),
];
