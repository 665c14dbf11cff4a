import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const hundredth = (share: unknown) => {
  const fraction = new SafeDecimal(share as Numeric).div(100);
  return typeof share === 'number' ? fraction.toNumber() : fraction.toFixed();
};

/**
 * Rows whose shares are fractions. Some servers write them in percent, which no single one may show: 0.5 can be a half, or
 * half a percent. Of shares that belong together, one above 1 tells it of all.
 */
export const inFractions = <Row extends object>(rows: Row[], names: readonly (keyof Row)[]): Row[] =>
  rows.some((row) => names.some((name) => Number(row[name]) > 1))
    ? rows.map((row) => {
        const told = names.filter((name) => row[name] !== undefined);
        return { ...row, ...Object.fromEntries(told.map((name) => [name, hundredth(row[name])])) };
      })
    : rows;

/** The same of one record. */
export const withFractions = <Row extends object>(row: Row, names: readonly (keyof Row)[]): Row =>
  inFractions([row], names)[0] ?? row;
