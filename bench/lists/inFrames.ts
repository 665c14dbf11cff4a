const longestFrame = 50;

/** How long frames took, in the middle and at worst, and how many of them anybody would notice. */
export const inFrames = (frames: readonly number[]) => {
  const sorted = frames.toSorted((a, b) => a - b);
  const at = (share: number) => (sorted[Math.floor(share * (sorted.length - 1))] ?? Number.NaN).toFixed(0);
  const late = frames.filter((time) => time > longestFrame).length;
  return `${at(0.5)} ms, longest ${at(1)} ms, ${late} of ${frames.length} over ${longestFrame} ms`;
};
