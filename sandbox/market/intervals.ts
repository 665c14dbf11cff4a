const lengths: Record<string, number> = {
  s: 1000,
  m: 60_000,
  h: 3_600_000,
  d: 86_400_000,
  w: 7 * 86_400_000,
  M: 30 * 86_400_000,
  y: 365 * 86_400_000,
};

/** The milliseconds of an interval's code, such as "15m" or "1d"; nothing for what is none. */
export const durationOf = (interval: string): number | undefined => {
  const [, count, unit = ''] = /^([1-9]\d?)([smhdwMy])$/.exec(interval) ?? [];
  const length = lengths[unit];
  return length && Number(count) * length;
};
