/** Milliseconds. Users notice longer frames. */
const maxFrameTime = 50;

/** Number of frames that are noticeably delayed. */
export const countLate = (frames: readonly number[]): number =>
  // Rounded, as frames take multiples of 16.7 ms, and three of them are measured as up to 50.1 ms.
  frames.filter((time) => Math.round(time) > maxFrameTime).length;

/** Describes frame durations in ms: median, maximum, and number of noticeable delays. */
export const inFrames = (frames: readonly number[]) => {
  const sorted = frames.toSorted((a, b) => a - b);
  const at = (share: number) => (sorted[Math.floor(share * (sorted.length - 1))] ?? Number.NaN).toFixed(0);
  return `${at(0.5)} ms, longest ${at(1)} ms, ${countLate(frames)} of ${frames.length} over ${maxFrameTime} ms`;
};
