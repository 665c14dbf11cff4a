import { Indicator } from './Indicator';
import type { CustomIndicator } from './IndicatorConfig';

const zeros = (count: number) => Array.from({ length: count }, () => 0);

/** Earlier versions kept three periods of the RSI before its two other values, and three values of the StochRsi. */
const widen = ({ indicator, values }: CustomIndicator): number[] => {
  if (indicator === Indicator.rsi && values.length === 5)
    return [...values.slice(0, 3), ...zeros(7), ...values.slice(3)];
  if (indicator === Indicator.stochRsi && values.length === 3) return [...values, ...zeros(9)];
  return values;
};

const update = (standard: CustomIndicator, stored?: CustomIndicator): CustomIndicator => {
  if (!stored?.values?.length) return standard;
  if (stored.values.length === standard.values.length) return { ...standard, ...stored };
  const values = widen(stored);
  return {
    ...standard,
    values: standard.values.map((value, place) => values[place] ?? value),
    disables: stored.disables ?? standard.disables,
    colors: stored.colors ?? standard.colors,
  };
};

/** What the user has set, in the layout that the values have today. */
export const updateCustoms = (standards: CustomIndicator[], stored: CustomIndicator[]): CustomIndicator[] =>
  standards.map((standard) =>
    update(
      standard,
      stored.find(({ indicator }) => indicator === standard.indicator),
    ),
  );
