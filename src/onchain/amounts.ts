import { currencySignOf } from '@/base/currency/currencySigns';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { convertValue, formatValue, type ValueCurrency } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale } from '@/base/texts/translate';
import type { NumOptions } from '@/network/number/formatNumber';
import { withCurrencySign } from '@/network/number/localNumber';
import { type Numeric, orNaN, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';

// Converts and formats amounts. Unknown amounts stay "NaN", and are displayed as "--".

type OptionalAmount = Numeric | null | undefined;

/** Whether the value is a number. */
export const isKnownNumber = (value: OptionalAmount): value is Numeric =>
  value !== undefined && value !== null && value !== '' && !new SafeDecimal(value).isNaN();

/** Converts an amount into the smallest unit of its token, which needn't be ETH. Rounds down. */
export const convertEthToWei = (amount: Numeric, decimals: number): string =>
  new SafeDecimal(amount).times(new SafeDecimal(10).pow(decimals)).toFixed(0, SafeDecimal.ROUND_DOWN);

/** Converts smallest units into an amount, without loss. "NaN" if the token's decimals are unknown. */
export const toWholeTokens = (units: Numeric, decimals: number | undefined): string =>
  decimals === undefined || !isKnownNumber(units)
    ? 'NaN'
    : new SafeDecimal(units).div(new SafeDecimal(10).pow(decimals)).toFixed();

/** Formats an amount for a number field. */
export const trimTrailingZero = (amount: Numeric): string => new SafeDecimal(amount).toFixed();

const priceDecimalsOf = (price: SafeDecimal): number => {
  if (price.greaterThanOrEqualTo(1000)) return 2;
  if (price.greaterThanOrEqualTo(10)) return 4;
  return 5;
};

/** Rounds a price to a number of digits that depends on its size. Returns `fallback` if the price is missing. */
export const toWalletNormalPrice = (
  value: OptionalAmount,
  fallback: Numeric = 0,
  rounding: Rounding = SafeDecimal.ROUND_FLOOR,
): string => {
  // All callers pass known prices as texts or decimals. The number 0 is only the default of a missing one.
  const isMissing = value === undefined || value === null || value === '' || value === 0;
  if (isMissing) return String(fallback);
  const price = new SafeDecimal(value);
  if (price.isNaN()) return 'NaN';
  if (price.greaterThanOrEqualTo(1)) return price.toDecimalPlaces(priceDecimalsOf(price), rounding).toFixed();
  return price.isZero() ? '0' : price.toSignificantDigits(4, rounding).toFixed();
};

type FormatNumber = (value: OptionalAmount, options?: NumOptions) => string;

/** Minimum number of zeros after the decimal point that are shortened: 0.0₄123. */
const minShortenedZeros = 3;
/** Significant digits of calculated amounts. */
const calculatedDigits = 6;
/** Digits of short amounts, such as "1.23B". Further digits are cut off first, as the formatter would round up. */
const shortDigits = 3;

const formatAmount = (format: FormatNumber, value: OptionalAmount): string =>
  format(value ?? 'NaN', { subscriptZeros: minShortenedZeros });

const formatRoughly = (format: FormatNumber, value: OptionalAmount): string => {
  const amount = new SafeDecimal(value ?? 'NaN');
  if (amount.abs().greaterThanOrEqualTo(1e9))
    return format(amount.toSignificantDigits(shortDigits, SafeDecimal.ROUND_DOWN), { short: true });
  if (amount.abs().greaterThanOrEqualTo(1000)) return format(amount, { precision: 2 });
  return formatAmount(format, amount.toSignificantDigits(calculatedDigits, SafeDecimal.ROUND_DOWN));
};

/** Prices get at least two decimals: "3,124.50". */
const formatPrice = (format: FormatNumber, price: string): string => {
  const digits = new SafeDecimal(price).decimalPlaces();
  return digits < 2
    ? format(price, { precision: 2, pad: true })
    : format(price, { subscriptZeros: minShortenedZeros });
};

const dollar = { currency: 'USD', exchangeRate: 1 };

/**
 * Formatters of the wallet. Unknown values are displayed as "--".
 *
 *     const { amount, roughly, exact, price, money, dollars, percent, profit } = useWalletFormatters();
 */
export const useWalletFormatters = () => {
  const num = useNum();
  const locale = useLocale();
  const rate = useExchangeRate();
  const dollars = (usd: OptionalAmount, options?: NumOptions) => formatValue(usd, dollar, locale, options);
  const percent = (value: OptionalAmount, options: NumOptions = { sign: 'always' }) =>
    num(new SafeDecimal(value ?? 'NaN').div(100), { style: 'percent', precision: 2, pad: true, ...options });
  const price = (value: OptionalAmount, { currency, exchangeRate }: ValueCurrency = dollar) => {
    const converted = convertValue(value, exchangeRate);
    if (!converted) return '--';
    const text = formatPrice(num, toWalletNormalPrice(converted));
    const sign = currencySignOf(currency);
    // Currencies without a sign have their code instead, which follows the number.
    return sign === currency ? `${text} ${currency}` : withCurrencySign(text, sign, locale);
  };
  return {
    /** Token amount with all digits. Long runs of zeros are shortened. */
    amount: (value: OptionalAmount) => formatAmount(num, value),
    /** Token amount with its first digits, rounded down. For lists, and amounts that change with each quote. */
    roughly: (value: OptionalAmount) => formatRoughly(num, value),
    /** Token amount with all digits and zeros, for confirmations. */
    exact: (value: OptionalAmount) => num(value ?? 'NaN'),
    /** Price of a token in US dollars: "$0.0₄1234". */
    price: (usd: OptionalAmount) => price(usd),
    /** Price of a token in the user's currency. */
    ownPrice: (usd: OptionalAmount) => price(usd, rate),
    /** Converts US dollars into the user's currency. */
    money: (usd: OptionalAmount, options?: NumOptions) => formatValue(usd, rate, locale, options),
    /** US dollars, whatever the user's currency, for market data. */
    dollars,
    /** Percent: "12.5" reads "+12.50%". */
    percent,
    /** Profit in US dollars, and in percent of the cost: "+$120.00 (+12.50%)". Tiny profits have no percentage. */
    profit: (usd: OptionalAmount, change?: OptionalAmount) => {
      const profitText = dollars(usd, { sign: 'always' });
      const isAtLeastACent = new SafeDecimal(orNaN(usd)).abs().greaterThanOrEqualTo(0.01);
      return isAtLeastACent && isKnownNumber(change) ? `${profitText} (${percent(change)})` : profitText;
    },
  };
};
