import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Side and price as traded: coin-margined pairs are displayed inverted, so that a displayed long is a short here. */
export interface PositionEntry {
  isLong: boolean;
  price: Numeric;
  leverage: Numeric;
  /** Taker fee as a fraction of the order value, charged at opening and at closing: 0.0005 is 0.05 %. */
  fee: Numeric;
}

const directionOf = ({ isLong }: PositionEntry) => (isLong ? 1 : -1);

/** Return of closing at a price after fees, as a fraction of the margin: 0.1 is 10 %, losses are negative. */
export const returnAtPrice = (entry: PositionEntry, price: Numeric): SafeDecimal =>
  new SafeDecimal(price)
    .minus(entry.price)
    .div(entry.price)
    .times(directionOf(entry))
    // Both fees are calculated from the value at opening.
    .minus(new SafeDecimal(entry.fee).times(2))
    .times(entry.leverage);

/** Closing price at which the return after fees is `rate`, a fraction of the margin. */
export const priceAtReturn = (entry: PositionEntry, rate: Numeric): SafeDecimal =>
  new SafeDecimal(rate)
    .div(entry.leverage)
    .plus(new SafeDecimal(entry.fee).times(2))
    .times(directionOf(entry))
    .plus(1)
    .times(entry.price);
