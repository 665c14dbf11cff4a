import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const hundredth = (share: unknown) => {
  const fraction = new SafeDecimal(share as Numeric).div(100);
  return typeof share === 'number' ? fraction.toNumber() : fraction.toFixed();
};

/**
 * Converts shares to fractions. Some servers send percentages, which a single value can't show: 0.5 may be 50% or 0.5%. If one of
 * several related shares is above 1, all of them are percentages.
 */
export const toFractions = <Row extends object>(rows: Row[], names: readonly (keyof Row)[]): Row[] => {
  const arePercentages = rows.some((row) => names.some((name) => Number(row[name]) > 1));
  if (!arePercentages) return rows;
  return rows.map((row) => {
    const present = names.filter((name) => row[name] !== undefined);
    return { ...row, ...Object.fromEntries(present.map((name) => [name, hundredth(row[name])])) };
  });
};

/** Same as `toFractions` for a single record. */
export const withFractions = <Row extends object>(row: Row, names: readonly (keyof Row)[]): Row =>
  toFractions([row], names)[0] ?? row;
