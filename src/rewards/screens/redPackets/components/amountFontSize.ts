/** Font size for the amount of a packet. Long amounts are smaller, so that they fit into one line. */
export const amountFontSize = (text: string, largest: number) => {
  const fontSize = Math.max(20, Math.min(largest, Math.floor(432 / text.length)));
  return { fontSize, lineHeight: fontSize + 8 };
};
