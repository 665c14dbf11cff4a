/** The font size at which the characters fit the width if each is as wide as it is high. Most, such as digits, are narrower. */
export const getFitFontSize = (width: number, characters: number, maxFontSize: number): number =>
  Math.min(width / characters, maxFontSize);
