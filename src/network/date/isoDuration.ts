import { day, hour, minute } from '@/network/clock/spans';

const parts =
  /^P(?:([\d.]+)Y)?(?:([\d.]+)M)?(?:([\d.]+)W)?(?:([\d.]+)D)?(?:T(?:([\d.]+)H)?(?:([\d.]+)M)?(?:([\d.]+)S)?)?$/;
const lengths = [365 * day, (365 / 12) * day, 7 * day, day, hour, minute, 1000];

/** Milliseconds of a length of time as servers write it: "P3D", "PT36H". Not a number where it can't be read. */
export const readDuration = (text: string): number => {
  const counts = parts.exec(text)?.slice(1);
  return counts ? lengths.reduce((sum, length, i) => sum + length * Number(counts[i] ?? 0), 0) : Number.NaN;
};
