/*
 * Chooses where a chart's order and position marks come from: spot pairs use a hook in this
 * folder, other pairs a component behind a dynamic import. A symbol without `isSpot` counts as
 * spot.
 */
import { loadTexts } from '@/base/texts/loadTexts';
import { lazyView } from '@/component/loading/lazyView';
import { type MarksProps, useTellMarks } from '@/market/views/chart/useTellMarks';
import { useSpotMarks } from './useSpotMarks';

const SpotMarks = ({ symbol, onChange }: MarksProps) => {
  useTellMarks(useSpotMarks(symbol), onChange);
  return null;
};

const { View: FuturesMarks } = lazyView(
  async () => {
    // Waits for both, so the component isn't handed over before the texts it needs.
    const [marks] = await Promise.all([
      import('@/futures/screens/pairPage/FuturesMarks'),
      loadTexts('futures'),
    ]);
    return marks.FuturesMarks;
  },
  { name: 'futuresMarks' },
);

/** Loads the user's orders and positions for a chart. Renders nothing itself. */
export const OwnMarks = (props: MarksProps) =>
  (props.symbol.isSpot ?? true) ? <SpotMarks {...props} /> : <FuturesMarks {...props} />;
