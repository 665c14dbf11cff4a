import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { priceFormat } from '@/market/pair/priceFormat';
import type { Numeric } from '@/network/number/SafeDecimal';

type Pair = Pick<ExchangeSymbol, 'amount' | 'precisionCost' | 'baseDisplay' | 'quoteDisplay'> &
  Parameters<typeof priceFormat>[0];

/** Formats amounts and prices in orders of a pair. */
export const useSpotOrderTexts = (pair: Pair) => {
  const { baseDisplay, quoteDisplay } = pair;
  const st = useStr();
  const num = useNum();
  const amountText = (amount: Numeric = Number.NaN) =>
    `${num(amount, { precision: pair.amount })} ${baseDisplay}`;
  const priceText = (price: Numeric = Number.NaN) => `${num(price, priceFormat(pair))} ${quoteDisplay}`;
  return {
    /** A value in the quote coin. */
    valueText: (value: Numeric) =>
      // `of` writes dollars with two decimals: "12.50".
      `${num(value, { precision: pair.precisionCost ?? pair.precision, of: quoteDisplay })} ${quoteDisplay}`,
    amountText,
    priceText,
    /** "0.5 BTC at 60,000 USDT" */
    sizeText: (amount?: Numeric, price?: Numeric) =>
      st('spot_order_at', { amount: amountText(amount), price: priceText(price) }),
  };
};
