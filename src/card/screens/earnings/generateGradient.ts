/**
 * Mixes colours channel by channel: hex texts become red, green and blue numbers, which are
 * interpolated between two neighbouring colours and written back as hex.
 */
const channelsOf = (color: string) =>
  [1, 3, 5].map((channelIndex) => Number.parseInt(color.slice(channelIndex, channelIndex + 2), 16));
const toHex = (channel: number) => Math.round(channel).toString(16).toUpperCase().padStart(2, '0');

/** Returns `count` colours, but at least one, evenly spread over a gradient. Colours have the form "#F8D9B7". */
export const generateGradient = (colors: readonly string[], count: number): string[] => {
  if (count <= 1) return colors.slice(0, 1);
  return Array.from({ length: count }, (_, step) => {
    // Position on the scale of `colors`: with 3 colours and a count of 5, step 1 gives 0.5,
    // halfway between the first two.
    const position = (step / (count - 1)) * (colors.length - 1);
    const index = Math.floor(position);
    const lower = channelsOf(colors[index] ?? '');
    // The last step has no next colour, so the last one is mixed with itself.
    const upper = channelsOf(colors[index + 1] ?? colors.at(-1) ?? '');
    const mixed = lower.map(
      (from, channelIndex) => from + ((upper[channelIndex] ?? from) - from) * (position - index),
    );
    return `#${mixed.map(toHex).join('')}`;
  });
};
