import { filledGaps, iPhoneGaps, openGaps } from '../gaps.js';
import { define } from './outside';
import { isIPhone, locale as ownLocale } from './setup';

// Removes what the phones' engine lacks from `Intl` and other built-in objects, in case Node runs the app. As on phones, the app
// then adds `filledGaps` itself, and does without `openGaps`.

for (const path of [...filledGaps, ...openGaps, ...(isIPhone ? iPhoneGaps : [])]) {
  const names = path.split('.');
  const last = names.pop() ?? '';
  const owner = names.reduce<object>((from, name) => Reflect.get(from, name), globalThis);
  Reflect.deleteProperty(owner, last);
}

const units: [size: number, unit: string][] = [
  [1e12, 'T'],
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
];

/** Formats a number as in English, but with the currency's code as its sign: the app only checks on which side the sign is. */
const writeEnglish = (value: number, options: Intl.NumberFormatOptions) => {
  const {
    style,
    currency = '',
    notation,
    useGrouping = true,
    minimumFractionDigits: minDecimals = 0,
  } = options;
  const { maximumFractionDigits: maxDecimals = style === 'percent' ? 0 : 3 } = options;
  const shown = style === 'percent' ? value * 100 : value;
  const [size, unit] = (notation === 'compact' && units.find(([from]) => Math.abs(shown) >= from)) || [1, ''];
  const [whole = '', decimals = ''] = (shown / size).toFixed(Math.max(minDecimals, maxDecimals)).split('.');
  const fraction = decimals.replace(/0+$/, '').padEnd(minDecimals, '0');
  const groups = useGrouping ? whole.replaceAll(/\B(?=(\d{3})+$)/g, ',') : whole;
  return `${currency}${groups}${fraction && '.'}${fraction}${unit}${style === 'percent' ? '%' : ''}`;
};

/** Replaces the engine's formats on Linux, which write 1234.500000 in all languages. On phones, the system formats numbers. */
class EnglishNumbers {
  format: (value: number) => string;
  constructor(_locale?: string, options: Intl.NumberFormatOptions = {}) {
    this.format = (value) => writeEnglish(value, options);
  }
  resolvedOptions() {
    return { locale: ownLocale };
  }
}

/** True in the engine on Linux, false in Node. */
const isUnformatted = new Intl.NumberFormat('en').format(1234.5) !== '1,234.5';
const Numbers: new (locale?: string, options?: object) => object = isUnformatted
  ? EnglishNumbers
  : Intl.NumberFormat;
/** iPhones ignore `notation: 'compact'`. */
const NumbersWithoutCompact = new Proxy(Numbers, {
  construct: (Original, [locale, options]) => new Original(locale, { ...options, notation: 'standard' }),
});
define('NumberFormat', isIPhone ? NumbersWithoutCompact : Numbers, Intl);
