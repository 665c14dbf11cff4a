// Reads the amounts in requests for simulated orders.

import type { Pair } from '../../../market/pairs';
import type { JsonObject } from '../../../market/wire';
import { type Money, money, parseMoney, roundDown } from '../../money';
import { belowMinimumError } from '../shares';

/** Minimum value of an order in dollars. */
export const minValue = money(1);

/** Reads an amount of a request. 0 if it is missing or invalid. */
export const amountIn = (value: unknown) => parseMoney(value) ?? 0n;

export const checkValue = (value: Money) => {
  if (value < minValue) throw belowMinimumError(minValue);
};

/** Amount of the base coin. Requests use one of two field names. */
export const quantityOf = ({ amount, quantity = amount }: JsonObject, { amountDecimals }: Pair) =>
  roundDown(amountIn(quantity), amountDecimals);
