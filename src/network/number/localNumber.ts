interface Separators {
  group: string;
  decimal: string;
  /** Matches the positions of group separators. */
  places: RegExp;
  /** "%", in many languages after a non-breaking space. */
  percent: string;
  /** Whether currency signs follow the amount: 5 € instead of €5. */
  isSignLast: boolean;
}

const known = new Map<string, Separators>();

const separatorsOf = (locale: string): Separators => {
  const found = known.get(locale);
  if (found) return found;
  // iPhones lack `formatToParts`. India groups as 12,34,567.5.
  const sample = new Intl.NumberFormat(locale, { numberingSystem: 'latn' }).format(1234567.5);
  const [, first, group = ',', decimal = '.'] = /^(\d+)(\D).*(\D)5$/.exec(sample) ?? [];
  const hundredPercent = new Intl.NumberFormat(locale, { style: 'percent' }).format(1);
  const oneEuro = new Intl.NumberFormat(locale, { style: 'currency', currency: 'EUR' }).format(1);
  const spaceBeforePercent = /\s(?=%)/.exec(hundredPercent)?.[0] ?? '';
  const separators = {
    group,
    decimal,
    percent: `${spaceBeforePercent}%`,
    isSignLast: /^\d/.test(oneEuro),
    places: first === '12' ? /\B(?=(\d{2})*\d{3}(?!\d))/g : /\B(?=(\d{3})+(?!\d))/g,
  };
  known.set(locale, separators);
  return separators;
};

/** Formats a plain decimal text in a language: 1234.50 as 1,234.50 or 1.234,50. Keeps all digits. */
export const localNumber = (plain: string, locale: string, { isGrouped = true } = {}): string => {
  const { group, decimal, places } = separatorsOf(locale);
  const [whole = '', fraction] = plain.split('.', 2);
  const grouped = isGrouped ? whole.replace(places, group) : whole;
  return fraction === undefined ? grouped : grouped + decimal + fraction;
};

/** Adds a currency sign on the side that the language uses: "$5", "Fr 5", "5 €". */
export const withCurrencySign = (amount: string, sign: string, locale: string): string => {
  if (separatorsOf(locale).isSignLast) return `${amount}\u00A0${sign}`;
  return /\p{L}$/u.test(sign) ? `${sign}\u00A0${amount}` : sign + amount;
};

/** Suffix of percentages: "%" or " %". */
export const percentSign = (locale: string): string => separatorsOf(locale).percent;
