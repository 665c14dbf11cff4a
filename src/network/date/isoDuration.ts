import { day, hour, minute, second, week, year } from '@/network/clock/spans';

const parts =
  /^P(?:([\d.]+)Y)?(?:([\d.]+)M)?(?:([\d.]+)W)?(?:([\d.]+)D)?(?:T(?:([\d.]+)H)?(?:([\d.]+)M)?(?:([\d.]+)S)?)?$/;
const lengths = [year, year / 12, week, day, hour, minute, second];

/** Parses ISO 8601 durations such as "P3D" and "PT36H". Returns milliseconds, or NaN if invalid. */
export const readDuration = (text: string): number => {
  const counts = parts.exec(text)?.slice(1);
  return counts ? lengths.reduce((sum, length, i) => sum + length * Number(counts[i] ?? 0), 0) : Number.NaN;
};
