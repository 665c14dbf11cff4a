/** The whole number with which a text begins; 12.7 is 12, "5x" is 5. */
export const leadingNumber = (text: string): number => Number.parseInt(text, 10);

/** Whether what was typed can be a value of an indicator. */
export const IndicatorUtils = {
  checkMaxValue: (text: string): boolean => IndicatorUtils.checkMinMaxValue(text, 1, 999),
  checkMinMaxValue: (text: string, min: number, max: number): boolean => {
    const number = leadingNumber(text);
    return number >= min && number <= max;
  },
};
