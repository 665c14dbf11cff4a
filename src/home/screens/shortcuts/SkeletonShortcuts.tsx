/*
 * Draws a placeholder for the grid of `HomeShortcuts`: filled circles, four to a row with the same
 * gaps, but no titles. It loads nothing itself.
 */
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { maxShortcuts } from './shortcutKeys';

/** One more for the button that opens all shortcuts. */
const cells = Array.from({ length: maxShortcuts + 1 }, (_, index) => index);

export const SkeletonShortcuts = () => {
  const style = useStyle(styles);
  return (
    <View style={style.grid}>
      {cells.map((index) => (
        <View key={index} style={style.cell}>
          <View style={style.icon} />
        </View>
      ))}
    </View>
  );
};

/**
 * The height of 60 leaves 20 points below each circle of 40, about where a real cell has its
 * title.
 */
const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16, marginTop: 12 },
  cell: { width: '25%', height: 60, alignItems: 'center' },
  icon: { width: 40, height: 40, borderRadius: 20, backgroundColor: t.fill },
}));
