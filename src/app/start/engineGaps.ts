import './groupBy';
import PluralRules from 'intl-pluralrules/plural-rules';

// What the phones' engine lacks of the language that the app is written in. Browsers have engineGaps.web.ts.

const add = (owner: object, name: string, value: unknown) => {
  if (!(name in owner)) Object.defineProperty(owner, name, { value, configurable: true, writable: true });
};

add(Array.prototype, 'toSorted', function toSorted<
  Item,
>(this: Item[], compare?: (a: Item, b: Item) => number) {
  const sorted = Array.from(this);
  sorted.sort(compare);
  return sorted;
});

/** Those of the package can't read "1,003", for which Arabic and Romanian have a form of their own. */
class Plurals extends PluralRules {
  constructor(locales?: string | string[], options?: Intl.PluralRulesOptions) {
    super(locales, Object.assign({ useGrouping: false }, options));
  }
}
add(Intl, 'PluralRules', Plurals);

/** How languages shorten numbers: from ten to the power of 3 on with "K", and so on. "_" is a space that never breaks. */
const units: Record<string, string> = {
  en: '3K|6M|9B|12T',
  'zh-CN': '4万|8亿|12万亿',
  'zh-TW': '4萬|8億|12兆',
  ja: '4万|8億|12兆',
  de: '6_Mio.|9_Mrd.|12_Bio.',
  es: '3_mil|6_M|12_B',
  id: '3_rb|6_jt|9_M|12_T',
  it: '3K|6_Mln|9_Mld|12_Bln',
  ms: '3K|6J|9B|12T',
  pt: '3_mil|6_mi|9_bi|12_tri',
  fr: '3_k|6_M|9_Md|12_Bn',
  vi: '3_N|6_Tr|9_T|12_NT',
  ar: '3_ألف|6_مليون|9_مليار|12_ترليون',
  fi: '3_t.|6_milj.|9_mrd.|12_bilj.',
  ro: '3_K|6_mil.|9_mld.|12_tril.',
  ru: '3_тыс.|6_млн|9_млрд|12_трлн',
  hi: '3_हज़ार|5_लाख|7_क॰|9_अ॰|11_ख॰|13_नील',
};

const stepsOf = (locale = 'en') =>
  (units[locale] ?? units[locale.split('-', 1)[0] ?? ''] ?? units.en ?? '').split('|').map((step) => ({
    size: 10 ** Number.parseInt(step, 10),
    unit: step.replace(/^\d+/, '').replaceAll('_', '\u00A0'),
  }));

/** iOS has no notation "compact": it writes 1,234,567 where 1.23M is meant. */
const withCompact = (Plain: typeof Intl.NumberFormat) => {
  const create = (locale?: string, options: Intl.NumberFormatOptions = {}) => {
    if (options.notation !== 'compact') return new Plain(locale, options);
    const { maximumFractionDigits: decimals = 0, maximumSignificantDigits: digits } = options;
    const round = (value: number) => Number(digits ? value.toPrecision(digits) : value.toFixed(decimals));
    const steps = stepsOf(locale);
    const format = (value: number) => {
      let chosen = { size: 1, unit: '' };
      // 999,999 is 1M, not 1,000K.
      for (const step of steps)
        if (round(Math.abs(value) / chosen.size) * chosen.size >= step.size) chosen = step;
      const shown = value / chosen.size;
      const useGrouping = round(Math.abs(shown)) >= 10_000;
      return new Plain(locale, { ...options, notation: 'standard', useGrouping }).format(shown) + chosen.unit;
    };
    return Object.defineProperty(new Plain(locale, options), 'format', { value: format });
  };
  // No arrow: it is called with "new", and hands out what it returns.
  const NumberFormat = function NumberFormat(...choice: Parameters<typeof create>) {
    return create(...choice);
  };
  return Object.assign(NumberFormat, {
    prototype: Plain.prototype,
    supportedLocalesOf: Plain.supportedLocalesOf,
  });
};

if (new Intl.NumberFormat('en', { notation: 'compact' }).format(2_000_000) !== '2M') {
  const value = withCompact(Intl.NumberFormat);
  Object.defineProperty(Intl, 'NumberFormat', { value, configurable: true, writable: true });
}
