/**
 * Mixes neighbouring colours channel by channel: pairs of hexadecimal digits become numbers, are
 * interpolated, and are written back in capitals.
 */
const channelsOf = (color: string) => [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));
const toHex = (channel: number) => Math.round(channel).toString(16).toUpperCase().padStart(2, '0');

/** So many colours, evenly spread over a gradient. Colours are written as "#F8D9B7". */
export const generateGradient = (colors: readonly string[], count: number): string[] => {
  // A count of 1 would divide 0 by 0 below.
  if (count <= 1) return colors.slice(0, 1);
  return Array.from({ length: count }, (_, step) => {
    // For 3 colours and 5 results, step 1 is at 1 / 4 * 2 = 0.5, halfway between the first two
    // colours.
    const position = (step / (count - 1)) * (colors.length - 1);
    const place = Math.floor(position);
    const lower = channelsOf(colors[place] ?? '');
    const upper = channelsOf(colors[place + 1] ?? colors.at(-1) ?? '');
    const mixed = lower.map((from, at) => from + ((upper[at] ?? from) - from) * (position - place));
    return `#${mixed.map(toHex).join('')}`;
  });
};
