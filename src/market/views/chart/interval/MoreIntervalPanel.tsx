/*
 * Shows the candle intervals, without the line chart, on a slightly transparent background, and
 * passes the choice straight to the caller.
 */
import type { StyleProp, ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Interval } from '@/market/chart/Interval';
import { candleIntervals } from '@/market/chart/intervals';
import { chunkArray } from '@/network/values';
import { IntervalGrid } from './IntervalGrid';

/**
 * 14 intervals give two full rows. Buttons share the width of their row, so in a shorter last row
 * they would be wider.
 */
const rows = chunkArray(candleIntervals, 7);

interface Props {
  selectType: Interval;
  onSelect: (interval: Interval) => void;
  style?: StyleProp<ViewStyle>;
}

/** Grid with all candle intervals. */
export const MoreIntervalPanel = ({ selectType, onSelect, style }: Props) => {
  const ownStyle = useStyle(styles);
  return (
    <IntervalGrid
      rows={rows}
      selected={selectType}
      onSelect={onSelect}
      gap={4}
      style={[ownStyle.panel, style]}
    />
  );
};

/**
 * The opacity is appended as text, so `t.card` must be a hex colour with six digits.
 */
const styles = createStyles((t) => ({
  // F5 is the opacity: the chart shines through slightly.
  panel: { padding: 8, backgroundColor: `${t.card}F5` },
}));
