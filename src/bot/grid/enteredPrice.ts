import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** A price that the user may have left empty: not set if it is empty, undefined or 0. */
export type EnteredPrice = Numeric | undefined;
/** Empty texts count as 0. */
export const toDecimal = (price: EnteredPrice) => new SafeDecimal(price ?? '');

export const isSet = (price: EnteredPrice): boolean => !toDecimal(price).isZero();
export const isAbove = (price: EnteredPrice, other: EnteredPrice) =>
  toDecimal(price).greaterThan(toDecimal(other));
export const isAtLeast = (price: EnteredPrice, other: EnteredPrice) => !isAbove(other, price);
