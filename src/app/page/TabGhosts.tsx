import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { createStyles, useStyle } from '@/base/theme/styles';
import { GhostRows } from '@/component/list/GhostRows';

/** Answers the tap on a bottom tab: a headline, a figure and rows. */
export const TabGhost = () => {
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <View style={style.bar}>
        <View style={[style.shape, { width: 120, height: 20 }]} />
      </View>
      <View style={[style.shape, style.card]} />
      <GhostRows hasIcons={false} />
    </View>
  );
};

/**
 * Rows of 60 each make 11 × 60 = 660 in height. What doesn't fit on a small screen is cut off by
 * `overflow: 'hidden'` of the page.
 */
const marketRows = 11;

/** The same for the markets: their names, the entries of one, and its pairs. */
export const MarketGhost = () => {
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  // Widths double as React keys below, so a number may occur only once within each of the two
  // lists.
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <View style={style.bar}>
        {[48, 40, 56, 52].map((width) => (
          <View key={width} style={[style.shape, { width, height: 16 }]} />
        ))}
      </View>
      <View style={style.entries}>
        {[56, 72, 64, 80].map((width) => (
          <View key={width} style={[style.shape, { width, height: 28 }]} />
        ))}
      </View>
      <GhostRows count={marketRows} rowHeight={60} />
    </View>
  );
};

/**
 * Shared by both ghosts: a change to `bar` or `shape` affects the two alike.
 */
const styles = createStyles((t) => ({
  page: { flex: 1, overflow: 'hidden', backgroundColor: t.bg },
  bar: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 20, paddingHorizontal: 16 },
  entries: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingTop: 12, marginBottom: 44 },
  card: { height: 96, marginHorizontal: 16, marginTop: 8 },
  shape: { borderRadius: 8, backgroundColor: t.bgSub },
}));
