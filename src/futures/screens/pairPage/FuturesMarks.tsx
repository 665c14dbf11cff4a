import { type MarksProps, useMarksReport } from '@/market/views/chart/useMarksReport';
import { useFuturesMarks } from './useFuturesMarks';

/** Renders nothing: passes the user's positions and orders in a perpetual pair to a chart. */
export const FuturesMarks = ({ symbol, onChange }: MarksProps) => {
  useMarksReport(useFuturesMarks(symbol), onChange);
  return null;
};
