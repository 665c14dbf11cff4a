import type { WriteNumber } from '@/base/texts/numbers';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';

/** Between which prices a grid trades: "50000 – 70000 USDT". */
export const rangeText = (
  $num: WriteNumber,
  { precision, quoteDisplay }: ExchangeSymbol,
  low: Numeric | undefined,
  high: Numeric | undefined,
) => `${$num(low, { precision })} – ${$num(high, { precision })} ${quoteDisplay}`;
