/*
 * Renders one of two invisible components that report marks through `onChange`: the spot one is
 * part of this module, the futures one is imported dynamically. Without `isSpot`, a symbol is
 * treated as spot.
 */
import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';
import { type MarksProps, useMarksReport } from '@/market/views/chart/useMarksReport';
import { useSpotMarks } from './useSpotMarks';

const SpotMarks = ({ symbol, onChange }: MarksProps) => {
  useMarksReport(useSpotMarks(symbol), onChange);
  return null;
};

const { View: FuturesMarks } = lazyView(
  async () => {
    // The component and its texts load in parallel, and both must arrive before it can render.
    const [marks] = await Promise.all([
      import('@/futures/screens/pairPage/FuturesMarks'),
      loadTexts('futures'),
    ]);
    return marks.FuturesMarks;
  },
  { name: 'futuresMarks' },
);

/** Loads the user's orders and positions for a chart. Renders nothing itself. */
export const UserMarks = (props: MarksProps) =>
  (props.symbol.isSpot ?? true) ? <SpotMarks {...props} /> : <FuturesMarks {...props} />;
