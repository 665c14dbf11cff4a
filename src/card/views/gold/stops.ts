/** Stops of a gradient with evenly spread colours. */
export const stopsOf = (colors: readonly string[]) =>
  colors.map((color, index) => ({ color, offset: colors.length > 1 ? index / (colors.length - 1) : 0 }));
