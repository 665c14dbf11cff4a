import { signOf } from '@/base/currency/currencySigns';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { convertValue, formatValue, type ValueCurrency } from '@/base/currency/shownValue';
import { useNum } from '@/base/texts/numbers';
import { useLocale } from '@/base/texts/translate';
import type { NumOptions } from '@/network/number/formatNumber';
import { withCurrencySign } from '@/network/number/localNumber';
import { type Numeric, orNaN, type Rounding, SafeDecimal } from '@/network/number/SafeDecimal';

// Where an amount changes its unit or becomes a text. What is unknown stays "NaN" all the way, and reads "--".

type Given = Numeric | null | undefined;

/** Whether there is a number in it. */
export const isKnown = (value: Given): value is Numeric =>
  value !== undefined && value !== null && value !== '' && !new SafeDecimal(value).isNaN();

/** An amount in its token's smallest unit: whole, and never more than was given. */
export const convertEthToWei = (amount: Numeric, decimals: number): string =>
  new SafeDecimal(amount).times(new SafeDecimal(10).pow(decimals)).toFixed(0, SafeDecimal.ROUND_DOWN);

/** The same way back, exactly; "NaN" where the token's decimals are unknown. */
export const convertWeiToEth = (units: Numeric, decimals: number | undefined): string =>
  decimals === undefined || !isKnown(units)
    ? 'NaN'
    : new SafeDecimal(units).div(new SafeDecimal(10).pow(decimals)).toFixed();

/** As an amount is written into a field. */
export const trimTrailingZero = (amount: Numeric): string => new SafeDecimal(amount).toFixed();

const placesOf = (price: SafeDecimal): number => {
  if (price.greaterThanOrEqualTo(1000)) return 2;
  if (price.greaterThanOrEqualTo(10)) return 4;
  return 5;
};

/** A price with as many digits as its size asks for. */
export const toWalletNormalPrice = (
  value: Given,
  fallback: Numeric = 0,
  rounding: Rounding = SafeDecimal.ROUND_FLOOR,
): string => {
  if (value === undefined || value === null || value === '' || value === 0) return String(fallback);
  const price = new SafeDecimal(value);
  if (price.isNaN()) return 'NaN';
  if (price.greaterThanOrEqualTo(1)) return price.toDecimalPlaces(placesOf(price), rounding).toFixed();
  return price.isZero() ? '0' : price.toSignificantDigits(4, rounding).toFixed();
};

type Write = (value: Given, options?: NumOptions) => string;

/** From so many zeros on, they are counted: 0.0₄123. */
const zerosFrom = 3;
/** Significant digits of a calculated amount. */
const shownDigits = 6;
/** Of "1.23B". With more digits, the short form would round up. */
const shortDigits = 3;

const writeAmount = (write: Write, value: Given): string =>
  write(value ?? 'NaN', { subscriptZeros: zerosFrom });

const writeRoughly = (write: Write, value: Given): string => {
  const amount = new SafeDecimal(value ?? 'NaN');
  if (amount.abs().greaterThanOrEqualTo(1e9))
    return write(amount.toSignificantDigits(shortDigits, SafeDecimal.ROUND_DOWN), { short: true });
  if (amount.abs().greaterThanOrEqualTo(1000)) return write(amount, { precision: 2 });
  return writeAmount(write, amount.toSignificantDigits(shownDigits, SafeDecimal.ROUND_DOWN));
};

/** Cents are written in full: "3,124.50". */
const writePrice = (write: Write, price: string): string => {
  const places = new SafeDecimal(price).decimalPlaces();
  return places < 2 ? write(price, { precision: 2, pad: true }) : write(price, { subscriptZeros: zerosFrom });
};

const dollar = { currency: 'USD', exchangeRate: 1 };

/**
 * How the wallet writes its figures, each with "--" where it is unknown:
 *
 *     const { amount, roughly, exact, price, money, dollars, percent, profit } = useFigures();
 */
export const useFigures = () => {
  const num = useNum();
  const locale = useLocale();
  const rate = useExchangeRate();
  const dollars = (usd: Given, options?: NumOptions) => formatValue(usd, dollar, locale, options);
  const percent = (value: Given, options: NumOptions = { sign: 'always' }) =>
    num(new SafeDecimal(value ?? 'NaN').div(100), { style: 'percent', precision: 2, pad: true, ...options });
  const price = (value: Given, { currency, exchangeRate }: ValueCurrency = dollar) => {
    const converted = convertValue(value, exchangeRate);
    if (!converted) return '--';
    const text = writePrice(num, toWalletNormalPrice(converted));
    const sign = signOf(currency);
    return sign === currency ? `${text} ${currency}` : withCurrencySign(text, sign, locale);
  };
  return {
    /** So many of a token, with all digits; only a long run of zeros is counted. */
    amount: (value: Given) => writeAmount(num, value),
    /** The first digits of a calculated amount, never more than it is. For lists, and for amounts that change with each quote. */
    roughly: (value: Given) => writeRoughly(num, value),
    /** With the zeros, too, for what is confirmed. */
    exact: (value: Given) => num(value ?? 'NaN'),
    /** What one of a token costs, in dollars: "$0.0₄1234". */
    price: (usd: Given) => price(usd),
    /** The same in the user's currency. */
    ownPrice: (usd: Given) => price(usd, rate),
    /** Given in dollars, shown in the user's currency. */
    money: (usd: Given, options?: NumOptions) => formatValue(usd, rate, locale, options),
    /** In dollars, whatever the user counts in: for what the market counts in dollars. */
    dollars,
    /** Given in percent: "12.5" reads "+12.50%". */
    percent,
    /** What was gained in dollars, and what that is of the cost: "+$120.00 (+12.50%)". A cent has no percentage. */
    profit: (usd: Given, change?: Given) =>
      dollars(usd, { sign: 'always' }) +
      (isKnown(change) && new SafeDecimal(orNaN(usd)).abs().greaterThanOrEqualTo(0.01)
        ? ` (${percent(change)})`
        : ''),
  };
};
