import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** A position as far as its return depends on it. */
export interface Entry {
  isLong: boolean;
  price: Numeric;
  leverage: Numeric;
  /** A part of the order's value, paid at the opening and again at the closing: 0.0005 is 0.05 %. */
  fee: Numeric;
}

const directionOf = ({ isLong }: Entry) => (isLong ? 1 : -1);

/** What closing at a price brings, as a part of the margin: 0.1 is 10 %, and a loss is below 0. */
export const returnAtPrice = (entry: Entry, price: Numeric): SafeDecimal =>
  new SafeDecimal(price)
    .minus(entry.price)
    .div(entry.price)
    .times(directionOf(entry))
    .minus(new SafeDecimal(entry.fee).times(2))
    .times(entry.leverage);

/** The way back: the price at which closing brings that much. */
export const priceAtReturn = (entry: Entry, rate: Numeric): SafeDecimal =>
  new SafeDecimal(rate)
    .div(entry.leverage)
    .plus(new SafeDecimal(entry.fee).times(2))
    .times(directionOf(entry))
    .plus(1)
    .times(entry.price);
