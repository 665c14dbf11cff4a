/** Keyboards of other languages have digits and points of their own. */
const toPlain = (character: string): string => {
  if (',。،٫'.includes(character)) return '.';
  const isArabicDigit = /[٠-٩۰-۹]/.test(character);
  return isArabicDigit ? String(character.charCodeAt(0) % 16) : character;
};

/**
 * What remains of a typed or pasted text as a number is written: digits, one point, and a sign where one may stand.
 * Commas and "。" count as points. With a precision, further decimals are cut off.
 */
export const NumberInputParseValue = (
  text: string | undefined,
  allowMinus = false,
  allowPlus = false,
  precision?: number,
): string => {
  let result = '';
  for (const [index, typed] of [...(text ?? '')].entries()) {
    const character = toPlain(typed);
    const isPoint = character === '.' && index > 0 && !result.includes('.');
    const isSign = index === 0 && ((character === '-' && allowMinus) || (character === '+' && allowPlus));
    if (/\d/.test(character) || isPoint || isSign) result += character;
  }
  const point = result.indexOf('.');
  if (precision === undefined || point < 0) return result;
  return result.slice(0, precision > 0 ? point + 1 + precision : point);
};

/** Whether a text is a number: digits, perhaps with decimals, perhaps negative. */
export const regPos = /^-?\d+(\.\d+)?$/;
