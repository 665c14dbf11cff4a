import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { formatNumber } from '@/network/number/formatNumber';
import type { Numeric } from '@/network/number/SafeDecimal';
import { withSubscriptZeros } from '@/network/number/withSubscriptZeros';

/** Formats a price for charts, in the language of the app. Without a `precision`, the price keeps its decimals. */
export const priceText = (price: Numeric, precision?: number): string =>
  withSubscriptZeros(
    formatNumber(price, getTradeDependencyInstance().getLocale(), {
      precision,
      rounding: 'half_up',
      pad: true,
    }),
  );
