const known = new Map<string, Intl.NumberFormat>();

/** A language's way to write numbers. It takes long to make, so each is made once. */
export const numberFormatOf = (locale: string, options: Intl.NumberFormatOptions): Intl.NumberFormat => {
  const key = `${locale} ${JSON.stringify(options)}`;
  const format = known.get(key) ?? new Intl.NumberFormat(locale, { numberingSystem: 'latn', ...options });
  known.set(key, format);
  return format;
};
