import type { CustomIndicator } from './IndicatorConfig';

const areEqual = <T>(one: T[], other: T[]) =>
  one.length === other.length && one.every((value, place) => value === other[place]);

/** What only one of both has set makes no difference. */
const areAlike = <T>(one?: T[], other?: T[]) => !one || !other || areEqual(one, other);

/** Whether two lists hold the same settings, in whatever order. */
export const indicatorValuesAreEqual = (list: CustomIndicator[], others: CustomIndicator[]): boolean =>
  list.length === others.length &&
  list.every(({ indicator, values, disables, colors }) => {
    const other = others.find((entry) => entry.indicator === indicator);
    return (
      other !== undefined &&
      areEqual(values, other.values) &&
      areAlike(disables, other.disables) &&
      areAlike(colors, other.colors)
    );
  });
