import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';

/** Number of decimals shown for a pair's prices. Undefined if unknown: then all decimals of the price are shown. */
export const displayedDecimals = ({
  precision,
  isPrecisionUnknown,
}: Pick<ExchangeSymbol, 'precision' | 'isPrecisionUnknown'>): number | undefined =>
  isPrecisionUnknown ? undefined : precision;
