import { useLocale } from '@/base/texts/translate';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import { withCurrencySign } from '@/network/number/localNumber';
import { gainRounding } from '@/network/number/moneyFormat';
import { roundedSum } from '@/network/number/roundedSum';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { leftToRight, withoutDirection } from '@/platform/device/isRTL';
import { currencySignOf } from './currencySigns';
import { useExchangeRate } from './exchangeRate';

// Converts US dollars into the user's currency, and formats them. Amounts of money, such as balances and profits, have the decimals
// of the currency (`useValueText`). Prices of coins can be very low, so they have more decimals if necessary (`usePriceText`).

/** `exchangeRate`: amount of the currency per US dollar. Undefined while unknown. */
export interface ValueCurrency {
  currency: string;
  exchangeRate?: Numeric;
}

const withoutDecimals: ReadonlySet<string> = new Set(['IDR', 'JPY', 'VND']);
const decimalsOf = (currency: string) => {
  if (currency === 'BTC') return 8;
  return withoutDecimals.has(currency) ? 0 : 2;
};

/** Converts US dollars without rounding. Undefined if the value or the rate is unknown. */
export const convertValue = (usd: Numeric | null | undefined, exchangeRate?: Numeric) => {
  if (usd === undefined || usd === null || usd === '' || !exchangeRate) return undefined;
  const value = new SafeDecimal(usd).times(exchangeRate);
  return value.isFinite() ? value : undefined;
};

/** Whether a value other than 0 is below the smallest displayed amount, such as 0.01. */
const isBelowSmallestAmount = (value: SafeDecimal, precision: unknown) =>
  typeof precision === 'number' &&
  !value.isZero() &&
  value.abs().lessThan(new SafeDecimal(10).pow(-precision));

/**
 * Formats a value in US dollars in the user's currency: "€1,234.50", "1.234,50 €", "0.01230000 BTC". Unknown values read "--".
 */
export const formatValue = (
  usd: Numeric | null | undefined,
  { currency, exchangeRate }: ValueCurrency,
  locale: string,
  options: NumOptions = {},
): string => {
  const converted = convertValue(usd, exchangeRate);
  if (!converted) return '--';
  const { precision = decimalsOf(currency), pad = true, short, sign, ...others } = options;
  // Only profits and losses are shown with a "+". They are never rounded in the user's favour: 1.239 reads "+1.23", and -1.231
  // reads "-1.24". `roundedSum` first removes calculation errors, which could otherwise change the last digit.
  const isProfitOrLoss = sign === 'always';
  const value = isProfitOrLoss ? roundedSum(converted) : converted;
  // Values below the smallest displayed amount would read 0. They are shown as that amount instead: "<$0.01" or "-$0.01".
  const isTiny = !short && isBelowSmallestAmount(value, precision);
  const shown = isTiny
    ? new SafeDecimal(10).pow(-Number(precision)).times(value.isNegative() ? -1 : 1)
    : value;
  const text = formatNumber(shown, locale, {
    ...(isProfitOrLoss && gainRounding),
    ...others,
    precision: short ? undefined : precision,
    pad,
    short,
    sign,
  });
  // A minus or plus is moved before the currency sign: "-€5" instead of "€-5".
  const [, minusOrPlus = '', figure = ''] = /^([+-]?)(.*)/.exec(withoutDirection(text)) ?? [];
  const symbol = currencySignOf(currency);
  const amount = symbol === currency ? `${figure} ${currency}` : withCurrencySign(figure, symbol, locale);
  return leftToRight((isTiny && !value.isNegative() ? '<' : minusOrPlus) + amount, locale);
};

/**
 * Number of decimals of a price, which is given in `currency`. Prices below 1 have at least six, or more to show four significant
 * digits. Others have two, or fewer if they are high and the currency has no decimals.
 */
export const priceDecimals = (price: number, currency: string): number => {
  if (!(price > 0)) return Math.min(2, decimalsOf(currency));
  // 5 for 0.01234, and 1 for 123.4.
  const forFourDigits = 3 - Math.floor(Math.log10(price));
  if (price < 1) return Math.max(6, forFourDigits);
  return Math.min(2, Math.max(decimalsOf(currency), forFourDigits));
};

/** Formats the price of a coin, given in US dollars: "€0.0₅1234". `otherCurrency`: another currency than the user's. */
export const usePriceText = (otherCurrency?: ValueCurrency) => {
  const own = useExchangeRate();
  const rate = otherCurrency ?? own;
  const locale = useLocale();
  return (usd: Numeric | null | undefined) => {
    const price = Number(usd ?? Number.NaN) * Number(rate.exchangeRate ?? Number.NaN);
    const precision = priceDecimals(price, rate.currency);
    return formatValue(usd, rate, locale, { precision, pad: price >= 1, subscriptZeros: true });
  };
};

/** Formats US dollars in the user's currency: `valueText(ticker.fiat)`. */
export const useValueText = () => {
  const rate = useExchangeRate();
  const locale = useLocale();
  return (usd: Numeric | null | undefined, options?: NumOptions) => formatValue(usd, rate, locale, options);
};
