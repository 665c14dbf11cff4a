import { useLocale } from '@/base/texts/translate';
import { formatNumber, type NumOptions } from '@/network/number/formatNumber';
import { withCurrencySign } from '@/network/number/localNumber';
import { asGain } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { soundSum } from '@/network/number/soundSum';
import { leftToRight, withoutDirection } from '@/platform/device/isRTL';
import { signOf } from './currencySigns';
import { useExchangeRate } from './exchangeRate';

/** A currency, and how much of it one US dollar is: nothing while that isn't known. */
export interface ValueCurrency {
  currency: string;
  exchangeRate?: Numeric;
}

const withoutCents: ReadonlySet<string> = new Set(['IDR', 'JPY', 'VND']);
const decimalsOf = (currency: string) => {
  if (currency === 'BTC') return 8;
  return withoutCents.has(currency) ? 0 : 2;
};

/** A value in US dollars in another currency, with all its digits; nothing where one of the two isn't known. */
export const convertValue = (usd: Numeric | null | undefined, exchangeRate?: Numeric) => {
  if (usd === undefined || usd === null || usd === '' || !exchangeRate) return undefined;
  const value = new SafeDecimal(usd).times(exchangeRate);
  return value.isFinite() ? value : undefined;
};

/** What is held reads a little too low rather than too high, and a little is never nothing. */
const tooSmall = (value: SafeDecimal, precision: unknown) =>
  typeof precision === 'number' &&
  !value.isZero() &&
  value.abs().lessThan(new SafeDecimal(10).pow(-precision));

/** A value in US dollars as the user reads it: "€1,234.50", "1.234,50 €", "0.01230000 BTC", "--" where it isn't known. */
export const formatValue = (
  usd: Numeric | null | undefined,
  { currency, exchangeRate }: ValueCurrency,
  locale: string,
  options: NumOptions = {},
): string => {
  const converted = convertValue(usd, exchangeRate);
  if (!converted) return '--';
  const { precision = decimalsOf(currency), pad = true, short, sign, ...others } = options;
  const isGain = sign === 'always';
  const value = isGain ? soundSum(converted) : converted;
  const isTiny = !short && tooSmall(value, precision);
  const shown = isTiny
    ? new SafeDecimal(10).pow(-Number(precision)).times(value.isNegative() ? -1 : 1)
    : value;
  const text = formatNumber(shown, locale, {
    ...(isGain && asGain),
    ...others,
    precision: short ? undefined : precision,
    pad,
    short,
    sign,
  });
  const [, minusOrPlus = '', figure = ''] = /^([+-]?)(.*)/.exec(withoutDirection(text)) ?? [];
  const symbol = signOf(currency);
  const amount = symbol === currency ? `${figure} ${currency}` : withCurrencySign(figure, symbol, locale);
  // A loss of less than a cent reads as a loss of one cent.
  return leftToRight((isTiny && !value.isNegative() ? '<' : minusOrPlus) + amount, locale);
};

/** Cents, also in currencies without them where the price has few digits; for less than one, as many as can be read. */
export const priceDecimals = (price: number, currency: string): number => {
  if (!(price > 0)) return Math.min(2, decimalsOf(currency));
  const forFourDigits = 3 - Math.floor(Math.log10(price));
  return price < 1 ? Math.max(6, forFourDigits) : Math.min(2, Math.max(decimalsOf(currency), forFourDigits));
};

/**
 * What one coin costs, given in US dollars: "€0.0₅1234". It is told in the user's currency, or in the one that `beside` names.
 */
export const usePriceText = (beside?: ValueCurrency) => {
  const own = useExchangeRate();
  const rate = beside ?? own;
  const locale = useLocale();
  return (usd: Numeric | null | undefined) => {
    const price = Number(usd ?? Number.NaN) * Number(rate.exchangeRate ?? Number.NaN);
    const precision = priceDecimals(price, rate.currency);
    return formatValue(usd, rate, locale, { precision, pad: price >= 1, subscriptZeros: true });
  };
};

/** Values in the currency in which the user reads them: `valueText(ticker.fiat)`. */
export const useValueText = () => {
  const rate = useExchangeRate();
  const locale = useLocale();
  return (usd: Numeric | null | undefined, options?: NumOptions) => formatValue(usd, rate, locale, options);
};
