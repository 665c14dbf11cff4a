interface Separators {
  group: string;
  decimal: string;
}

const known = new Map<string, Separators>();

const separatorsOf = (locale: string): Separators => {
  const found = known.get(locale);
  if (found) return found;
  const parts = new Intl.NumberFormat(locale, { numberingSystem: 'latn' }).formatToParts(1234567.5);
  const textOf = (type: string) => parts.find((part) => part.type === type)?.value;
  const separators = { group: textOf('group') ?? ',', decimal: textOf('decimal') ?? '.' };
  known.set(locale, separators);
  return separators;
};

/** A plain decimal text as the language writes it: 1234.50 as 1,234.50 or 1.234,50. No digit is lost. */
export const localNumber = (plain: string, locale: string, isGrouped = true): string => {
  const { group, decimal } = separatorsOf(locale);
  const [whole = '', fraction] = plain.split('.', 2);
  const grouped = isGrouped ? whole.replace(/\B(?=(\d{3})+(?!\d))/g, group) : whole;
  return fraction === undefined ? grouped : grouped + decimal + fraction;
};
