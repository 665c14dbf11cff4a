/** Converts Arabic, Persian and full-width digits to 0–9. Their hexadecimal character codes end with the digit's value. */
export const toAsciiDigits = (text: string): string =>
  text.replace(/[٠-٩۰-۹０-９]/g, (digit) => String(digit.charCodeAt(0) % 16));
