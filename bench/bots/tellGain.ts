/** Tells a time beside that of a plain version, which does everything anew. */
export const tellGain = (
  name: string,
  time: number,
  leastGain: number,
  plain: { name: string; time: number },
) => {
  const gain = plain.time / time;
  const verdict = gain >= leastGain ? 'fine' : `too slow: at least ${leastGain} times`;
  console.log(
    `${name}: ${time.toFixed(4)} ms, ${plain.name} ${plain.time.toFixed(4)} ms, ${gain.toFixed(0)} times as fast (${verdict})`,
  );
};
