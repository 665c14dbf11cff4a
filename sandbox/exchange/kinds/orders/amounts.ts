import type { Pair } from '../../../market/pairs';
import type { Item } from '../../../market/wire';
import { cut, type Money, money, readMoney } from '../../money';
import { tooLittle } from '../shares';

/** Minimum value of an order in dollars. */
export const leastValue = money(1);

export const amountIn = (value: unknown) => readMoney(value) ?? 0n;

export const checkValue = (value: Money) => {
  if (value < leastValue) throw tooLittle(leastValue);
};

/** Amount of the base coin. Requests use one of two field names. */
export const quantityOf = ({ amount, quantity = amount }: Item, { amountDecimals }: Pair) =>
  cut(amountIn(quantity), amountDecimals);
