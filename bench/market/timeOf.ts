const rounds = 15;

/** How long one run takes in ms: the median of rounds, after a few that only warm up. */
export const timeOf = (run: (index: number) => void, runsInRound: number) => {
  const times: number[] = [];
  for (let round = -5; round < rounds; round += 1) {
    const start = performance.now();
    for (let i = 0; i < runsInRound; i += 1) run(i);
    if (round >= 0) times.push((performance.now() - start) / runsInRound);
  }
  return times.toSorted((a, b) => a - b)[Math.floor(rounds / 2)] ?? 0;
};
