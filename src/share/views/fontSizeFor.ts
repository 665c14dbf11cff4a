/** Approximate width of digits and capitals, relative to the font size. */
const [digitWidth, capitalWidth] = [0.56, 0.76];
const widthOf = (text: string) =>
  text.length * digitWidth + (text.match(/[A-Z]/g)?.length ?? 0) * (capitalWidth - digitWidth);

/** Shrinks the font so that a figure is never cut off: a cut figure would read as another number. */
export const fontSizeFor = (text: string, maxFontSize: number, availableWidth: number) =>
  Math.floor(Math.min(maxFontSize, availableWidth / widthOf(text)));
