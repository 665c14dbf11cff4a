import { Indicator } from './Indicator';
import type { CustomIndicator } from './IndicatorConfig';

const zeros = (count: number) => Array.from({ length: count }, () => 0);

/** Converts values of earlier versions: RSI had three periods and two thresholds, StochRsi three values. */
const convertValues = ({ indicator, values }: CustomIndicator): number[] => {
  // There are ten periods now, of which unused ones are 0, followed by the thresholds.
  if (indicator === Indicator.rsi && values.length === 5)
    return [...values.slice(0, 3), ...zeros(7), ...values.slice(3)];
  // Nine unused values follow.
  if (indicator === Indicator.stochRsi && values.length === 3) return [...values, ...zeros(9)];
  return values;
};

const update = (defaults: CustomIndicator, stored?: CustomIndicator): CustomIndicator => {
  if (!stored?.values?.length) return defaults;
  if (stored.values.length === defaults.values.length) return { ...defaults, ...stored };
  const values = convertValues(stored);
  return {
    ...defaults,
    values: defaults.values.map((value, i) => values[i] ?? value),
    disables: stored.disables ?? defaults.disables,
    colors: stored.colors ?? defaults.colors,
  };
};

/** Returns the user's settings in the current format, with defaults for missing ones. */
export const updateCustoms = (allDefaults: CustomIndicator[], stored: CustomIndicator[]): CustomIndicator[] =>
  allDefaults.map((defaults) =>
    update(
      defaults,
      stored.find(({ indicator }) => indicator === defaults.indicator),
    ),
  );
