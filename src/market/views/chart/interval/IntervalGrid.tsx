/*
 * Lays out rows of intervals as one radio group, and hands `onSelect` to the buttons unchanged, so
 * the selection stays with the parent.
 */
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { Interval } from '@/market/chart/Interval';
import { IntervalChoice } from './IntervalChoice';

interface Props {
  /**
   * The first interval of a row is its key, so rows must not share it.
   */
  rows: readonly (readonly Interval[])[];
  /**
   * If no row contains it, no button is checked.
   */
  selected: Interval;
  onSelect: (interval: Interval) => void;
  /** Space between the columns. */
  gap: number;
  style?: StyleProp<ViewStyle>;
}

/** Grid for selecting an interval. */
export const IntervalGrid = ({ rows, selected, onSelect, gap, style }: Props) => (
  <View role="radiogroup" style={[styles.grid, style]}>
    {rows.map((row) => (
      <View key={row[0]} style={[styles.row, { gap }]}>
        {row.map((interval) => (
          <IntervalChoice
            key={interval}
            interval={interval}
            isSelected={interval === selected}
            onSelect={onSelect}
          />
        ))}
      </View>
    ))}
  </View>
);

const styles = StyleSheet.create({ grid: { gap: 8 }, row: { flexDirection: 'row' } });
