interface Separators {
  group: string;
  decimal: string;
  /** Where the separators between groups stand. */
  places: RegExp;
  /** With the space that many languages put before it, which never breaks a line. */
  percent: string;
  /** 5 €, not €5. */
  isSignLast: boolean;
}

const known = new Map<string, Separators>();

const separatorsOf = (locale: string): Separators => {
  const found = known.get(locale);
  if (found) return found;
  // iPhones don't tell the parts of a number. India writes 12,34,567.5.
  const sample = new Intl.NumberFormat(locale, { numberingSystem: 'latn' }).format(1234567.5);
  const [, first, group = ',', decimal = '.'] = /^(\d+)(\D).*(\D)5$/.exec(sample) ?? [];
  const separators = {
    group,
    decimal,
    percent: `${/\s(?=%)/.exec(new Intl.NumberFormat(locale, { style: 'percent' }).format(1))?.[0] ?? ''}%`,
    isSignLast: /^\d/.test(new Intl.NumberFormat(locale, { style: 'currency', currency: 'EUR' }).format(1)),
    places: first === '12' ? /\B(?=(\d{2})*\d{3}(?!\d))/g : /\B(?=(\d{3})+(?!\d))/g,
  };
  known.set(locale, separators);
  return separators;
};

/** A plain decimal text as the language writes it: 1234.50 as 1,234.50 or 1.234,50. No digit is lost. */
export const localNumber = (plain: string, locale: string, isGrouped = true): string => {
  const { group, decimal, places } = separatorsOf(locale);
  const [whole = '', fraction] = plain.split('.', 2);
  const grouped = isGrouped ? whole.replace(places, group) : whole;
  return fraction === undefined ? grouped : grouped + decimal + fraction;
};

/** An amount with the sign of its currency, on the side where the language has it. */
export const withCurrencySign = (amount: string, sign: string, locale: string): string =>
  separatorsOf(locale).isSignLast ? `${amount}\u00A0${sign}` : sign + amount;

/** What follows a percentage: "%", or " %". */
export const percentSign = (locale: string): string => separatorsOf(locale).percent;
