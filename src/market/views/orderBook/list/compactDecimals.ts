import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

const maxShownDecimals = 5;

/** Number of decimals for a pair's quantities in compact lists. */
export const compactDecimals = ({ amount }: Pick<ExchangeSymbol, 'amount'>): number =>
  Math.min(amount, maxShownDecimals);
