import { type MarksProps, useMarksReport } from '@/market/views/chart/useMarksReport';
import { useFuturesMarks } from './useFuturesMarks';

/** Draws nothing itself: tells a chart what its user has in a perpetual pair. */
export const FuturesMarks = ({ symbol, onChange }: MarksProps) => {
  useMarksReport(useFuturesMarks(symbol), onChange);
  return null;
};
