const known = new Map<string, Intl.NumberFormat>();

/** Caches `Intl.NumberFormat` objects, which are slow to create. */
export const numberFormatOf = (locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat => {
  const key = `${locale} ${JSON.stringify(options)}`;
  const format = known.get(key) ?? new Intl.NumberFormat(locale, { numberingSystem: 'latn', ...options });
  known.set(key, format);
  return format;
};
