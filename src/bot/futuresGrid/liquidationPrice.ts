import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * The price at which a bot loses its money. That it never does and that nobody knows it are answers of their own: neither is a
 * number, so that no view can take one for the other.
 */
export type LiquidationPrice = { at: string } | 'never' | 'unknown';

/** As servers tell it, and sums come out: 0 or less where no price can take the money. */
export const toLiquidationPrice = (told?: Numeric): LiquidationPrice => {
  const price = new SafeDecimal(told === '' ? Number.NaN : orNaN(told));
  if (price.isNaN()) return 'unknown';
  return isPositive(price) ? { at: price.toFixed() } : 'never';
};

/** For what is reckoned with it; nothing where there is none, or none is known. */
export const priceIn = (last: LiquidationPrice): string | undefined =>
  typeof last === 'object' ? last.at : undefined;

export const liquidationPriceText = (last: LiquidationPrice, write: (price: string) => string): string => {
  if (last === 'never') return $st('gf_safe_label');
  return last === 'unknown' ? '--' : write(last.at);
};
