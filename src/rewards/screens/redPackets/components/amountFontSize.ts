/** Font size for the amount of a packet. Long amounts are smaller, so that they fit into one line. */
export const amountFontSize = (text: string, maxFontSize: number) => {
  // A digit is about 0.6 times as wide as its font size, so up to 21 characters are at most 260 points wide.
  const fontSize = Math.max(20, Math.min(maxFontSize, Math.floor(432 / text.length)));
  return { fontSize, lineHeight: fontSize + 8 };
};
