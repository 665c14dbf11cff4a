import type { StyleProp, ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Interval } from '@/market/chart/Interval';
import { IntervalGrid } from './IntervalGrid';

const rows = [
  [
    Interval.minute,
    Interval.minute_3,
    Interval.minute_5,
    Interval.minute_15,
    Interval.minute_30,
    Interval.hour,
    Interval.hour_2,
  ],
  [
    Interval.hour_4,
    Interval.hour_6,
    Interval.hour_8,
    Interval.hour_12,
    Interval.day,
    Interval.day_7,
    Interval.month,
  ],
];

interface Props {
  selectType: Interval;
  onSelect: (interval: Interval) => void;
  style?: StyleProp<ViewStyle>;
}

/** All intervals that have candles, as a grid. */
export const MoreIntervalPanel = ({ selectType, onSelect, style }: Props) => {
  const own = useStyle(styles);
  return (
    <IntervalGrid rows={rows} selected={selectType} onSelect={onSelect} gap={4} style={[own.panel, style]} />
  );
};

const styles = createStyles((t) => ({
  panel: { padding: 8, backgroundColor: `${t.card}F5` },
}));
