/** The large figure of a packet, smaller where it has many digits: it stands in one line on every phone. */
export const figureSize = (text: string, largest: number) => {
  const fontSize = Math.max(20, Math.min(largest, Math.floor(432 / text.length)));
  return { fontSize, lineHeight: fontSize + 8 };
};
