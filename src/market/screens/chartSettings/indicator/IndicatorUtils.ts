/** Parses the integer at the start of a text: 12 for "12.7", 5 for "5x". */
export const parseLeadingInteger = (text: string): number => Number.parseInt(text, 10);

/** Validates input for values of indicators. */
export const IndicatorUtils = {
  checkMaxValue: (text: string): boolean => IndicatorUtils.checkMinMaxValue(text, 1, 999),
  checkMinMaxValue: (text: string, min: number, max: number): boolean => {
    const number = parseLeadingInteger(text);
    return number >= min && number <= max;
  },
};
