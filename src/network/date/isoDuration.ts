import { day, hour, minute, second, week, year } from '@/network/clock/spans';

const parts =
  /^P(?:([\d.]+)Y)?(?:([\d.]+)M)?(?:([\d.]+)W)?(?:([\d.]+)D)?(?:T(?:([\d.]+)H)?(?:([\d.]+)M)?(?:([\d.]+)S)?)?$/;
const lengths = [year, year / 12, week, day, hour, minute, second];

/** Milliseconds of a length of time as servers write it: "P3D", "PT36H". Not a number where it can't be read. */
export const readDuration = (text: string): number => {
  const counts = parts.exec(text)?.slice(1);
  return counts ? lengths.reduce((sum, length, i) => sum + length * Number(counts[i] ?? 0), 0) : Number.NaN;
};
