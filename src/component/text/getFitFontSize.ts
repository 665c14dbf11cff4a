/** The font size at which the given number of characters fits the width. */
export const getFitFontSize = (width: number, characters: number, maxFontSize: number): number =>
  Math.min(width / characters, maxFontSize);
