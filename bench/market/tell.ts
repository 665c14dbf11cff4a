const verdict = (value: number, limit: number, unit: string) =>
  value <= limit ? 'fine' : `too much: at most ${limit} ${unit}`;

/** Tells a time beside that of a plain piece of work, which makes machines comparable. */
export const tellTime = (name: string, time: number, limit: number, plain: { name: string; time: number }) =>
  console.log(
    `${name}: ${time.toFixed(3)} ms, ${plain.name} ${plain.time.toFixed(3)} ms, ratio ${(time / plain.time).toFixed(1)} (${verdict(time, limit, 'ms')})`,
  );

export const tellFigure = (name: string, value: number, unit: string, limit: number) =>
  console.log(`${name}: ${value.toFixed(2)} ${unit} (${verdict(value, limit, unit)})`);
