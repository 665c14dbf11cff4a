import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

const mostDecimals = 5;

/** The decimals of a pair's quantities in a list that is read at a glance. */
export const readableDecimals = ({ amount }: Pick<ExchangeSymbol, 'amount'>): number =>
  Math.min(amount, mostDecimals);
