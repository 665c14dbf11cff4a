/** The size at which so many characters fit. */
export const getFitFontSize = (width: number, characters: number, maxFontSize: number): number =>
  Math.min(width / characters, maxFontSize);
