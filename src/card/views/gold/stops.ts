/** Colours at equal distances, as a gradient takes them. */
export const stopsOf = (colors: readonly string[]) =>
  colors.map((color, place) => ({ color, offset: colors.length > 1 ? place / (colors.length - 1) : 0 }));
