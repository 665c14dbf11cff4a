type Limit = { atMost: number } | { atLeast: number };

/** Tells a measured value beside its limit. If one falls short, the whole run ends with an error. */
export const tell = (name: string, value: number, unit: string, limit: Limit, detail?: string) => {
  const isKept = 'atMost' in limit ? value <= limit.atMost : value >= limit.atLeast;
  if (!isKept) process.exitCode = 1;
  const bound = 'atMost' in limit ? `at most ${limit.atMost}` : `at least ${limit.atLeast}`;
  const figure = value.toFixed(value < 100 ? 2 : 0);
  console.log(
    `${isKept ? 'pass ' : 'SHORT'} ${name}: ${figure} ${unit} (${bound})${detail ? `; ${detail}` : ''}`,
  );
};
