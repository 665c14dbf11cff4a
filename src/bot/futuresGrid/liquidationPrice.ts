import { $st } from '@/base/texts/translate';
import { isPositive } from '@/bot/isPositive';
import { type Numeric, orNaN, SafeDecimal } from '@/network/number/SafeDecimal';

/** Liquidation price of a bot. "never" and "unknown" aren't numbers, so that views can't confuse them. */
export type LiquidationPrice = { at: string } | 'never' | 'unknown';

/** Converts a server value. 0 or less means that the bot can't be liquidated. */
export const toLiquidationPrice = (serverValue?: Numeric): LiquidationPrice => {
  const price = new SafeDecimal(serverValue === '' ? Number.NaN : orNaN(serverValue));
  if (price.isNaN()) return 'unknown';
  return isPositive(price) ? { at: price.toFixed() } : 'never';
};

/** For calculations. Undefined if there is no price, or if it is unknown. */
export const liquidationValueOf = (liquidation: LiquidationPrice): string | undefined =>
  typeof liquidation === 'object' ? liquidation.at : undefined;

export const liquidationPriceText = (
  liquidation: LiquidationPrice,
  format: (price: string) => string,
): string => {
  if (liquidation === 'never') return $st('gf_safe_label');
  return liquidation === 'unknown' ? '--' : format(liquidation.at);
};
