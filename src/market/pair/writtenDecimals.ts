import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** With how many decimals each price of a pair is written; nothing where nobody told: then it has no more than its own. */
export const writtenDecimals = ({
  precision,
  isPrecisionUntold,
}: Pick<ExchangeSymbol, 'precision' | 'isPrecisionUntold'>): number | undefined =>
  isPrecisionUntold ? undefined : precision;
