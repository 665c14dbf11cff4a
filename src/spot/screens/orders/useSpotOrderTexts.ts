import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import type { Numeric } from '@/network/number/SafeDecimal';

type Pair = Pick<ExchangeSymbol, 'amount' | 'precision' | 'precisionCost' | 'baseDisplay' | 'quoteDisplay'>;

/** Amounts and prices of a pair's orders. */
export const useSpotOrderTexts = ({ baseDisplay, quoteDisplay, precision, ...decimals }: Pair) => {
  const st = useStr();
  const num = useNum();
  const amountText = (amount: Numeric = Number.NaN) =>
    `${num(amount, { precision: decimals.amount })} ${baseDisplay}`;
  const priceText = (price: Numeric = Number.NaN) => `${num(price, { precision })} ${quoteDisplay}`;
  return {
    /** So much of the quote coin. */
    valueText: (value: Numeric) =>
      `${num(value, { precision: decimals.precisionCost ?? precision })} ${quoteDisplay}`,
    amountText,
    priceText,
    sizeText: (amount?: Numeric, price?: Numeric) =>
      st('spot_order_at', { amount: amountText(amount), price: priceText(price) }),
  };
};
