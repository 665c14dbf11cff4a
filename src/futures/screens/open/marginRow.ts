import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { marginFormat } from '@/market/pair/marginFormat';
import type { SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * "Margin 12.5 USDT", for the message about a filled order. Undefined if the margin is zero or unknown. Pass `ceil` for calculated
 * margins; the amount invested in a one-click position is exact.
 */
export const marginRow = (
  { quote, quoteDisplay: coin }: ExchangeSymbol,
  margin: SafeDecimal,
  rounding?: 'ceil',
): string | undefined =>
  margin.greaterThan(0)
    ? $st('futures_done_margin', {
        margin: $num(margin, { ...marginFormat(quote), rounding, coin }),
      })
    : undefined;
