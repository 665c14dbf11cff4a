import { localeData } from '@/base/texts/localeData';
import { $st } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { toNumberOrZero } from '@/network/answer/fields';
import { formatNumber } from '@/network/number/formatNumber';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { feeIn, type SpotOrder } from '@/spot/orders/SpotOrder';

/**
 * Sale for the option "Then sell at twice the price" of quick trades. It contains what is left of the purchase after fees in the coin
 * itself. `sold`: quantity sold since. Undefined if nothing is left.
 */
export const saleOf = (
  { amount: decimals, precision }: Pick<ExchangeSymbol, 'amount' | 'precision'>,
  { base, exchangeCustomOrder: purchase }: Pick<SpotOrder, 'base' | 'exchangeCustomOrder'>,
  sold: Numeric = 0,
): { amount: string; price: string } | undefined => {
  if (!(purchase.filled_amount > 0) || !(purchase.avgDealPrice > 0)) return undefined;
  // An unknown fee counts as 0: the exchange rejects to sell more than the balance.
  const fee = toNumberOrZero(feeIn(base, purchase));
  const amount = new SafeDecimal(purchase.filled_amount)
    .minus(fee)
    .minus(sold)
    .toDecimalPlaces(decimals, SafeDecimal.ROUND_DOWN);
  if (!amount.greaterThan(0)) return undefined;
  return {
    amount: amount.toFixed(),
    price: new SafeDecimal(purchase.avgDealPrice)
      .times(2)
      .toDecimalPlaces(precision, SafeDecimal.ROUND_UP)
      .toFixed(),
  };
};

/** Describes a sale: price, and the quantity that isn't sold yet. */
export const onSaleText = (
  { amount: decimals, precision, baseDisplay, quoteDisplay }: ExchangeSymbol,
  { amount, price, filled_amount = 0 }: { amount: Numeric; price: Numeric; filled_amount?: Numeric },
) => {
  const { locale } = localeData.read();
  const remaining = new SafeDecimal(amount).minus(filled_amount);
  return $st('meme_sale_placed', {
    amount: `${formatNumber(remaining, locale, { precision: decimals })} ${baseDisplay}`,
    price: `${formatNumber(price, locale, { precision })} ${quoteDisplay}`,
  });
};
