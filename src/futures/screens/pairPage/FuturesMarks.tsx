import { type MarksProps, useTellMarks } from '@/market/views/chart/useTellMarks';
import { useFuturesMarks } from './useFuturesMarks';

/** Draws nothing itself: tells a chart what its user has in a perpetual pair. */
export const FuturesMarks = ({ symbol, onChange }: MarksProps) => {
  useTellMarks(useFuturesMarks(symbol), onChange);
  return null;
};
