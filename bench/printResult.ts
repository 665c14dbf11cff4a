type Limit = { atMost: number } | { atLeast: number };

/** Prints a result and its limit. If the limit is exceeded, the whole run exits with an error. */
export const printResult = (name: string, value: number, unit: string, limit: Limit, detail?: string) => {
  const isWithinLimit = 'atMost' in limit ? value <= limit.atMost : value >= limit.atLeast;
  if (!isWithinLimit) process.exitCode = 1;
  const limitText = 'atMost' in limit ? `at most ${limit.atMost}` : `at least ${limit.atLeast}`;
  const valueText = value.toFixed(value < 100 ? 2 : 0);
  console.log(
    `${isWithinLimit ? 'pass ' : 'SHORT'} ${name}: ${valueText} ${unit} (${limitText})${detail ? `; ${detail}` : ''}`,
  );
};
