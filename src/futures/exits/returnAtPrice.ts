import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Side and price as traded: coin-margined pairs are displayed inverted, so that a displayed long is a short here. */
export interface PositionEntry {
  isLong: boolean;
  price: Numeric;
  leverage: Numeric;
  /** Taker fee as a fraction of the order value, charged at closing: 0.0005 is 0.05 %. */
  fee: Numeric;
  /** Fee charged at opening, by default the same. */
  openingFee?: Numeric;
}

/** Both fees are calculated from the value at opening. */
const feesOf = ({ fee, openingFee = fee }: PositionEntry) => new SafeDecimal(fee).plus(openingFee);
const directionOf = ({ isLong }: PositionEntry) => (isLong ? 1 : -1);

/** Return of closing at a price after fees, as a fraction of the margin: 0.1 is 10 %, losses are negative. */
export const returnAtPrice = (entry: PositionEntry, price: Numeric): SafeDecimal =>
  new SafeDecimal(price)
    .minus(entry.price)
    .div(entry.price)
    .times(directionOf(entry))
    .minus(feesOf(entry))
    .times(entry.leverage);

/** Closing price at which the return after fees is `rate`, a fraction of the margin. */
export const priceAtReturn = (entry: PositionEntry, rate: Numeric): SafeDecimal =>
  new SafeDecimal(rate)
    .div(entry.leverage)
    .plus(feesOf(entry))
    .times(directionOf(entry))
    .plus(1)
    .times(entry.price);
