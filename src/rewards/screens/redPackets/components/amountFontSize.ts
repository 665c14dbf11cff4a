/** Font size for the amount of a packet. Long amounts are smaller, so that they fit into one line of about 432 points. */
export const amountFontSize = (text: string, maxFontSize: number) => {
  const fontSize = Math.max(20, Math.min(maxFontSize, Math.floor(432 / text.length)));
  return { fontSize, lineHeight: fontSize + 8 };
};
