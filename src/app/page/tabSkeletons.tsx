import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAccountInfo } from '@/account/state/accountHooks';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonOverview } from '@/component/list/SkeletonOverview';
import { SkeletonRows } from '@/component/list/SkeletonRows';

/** Skeleton of a bottom tab: a headline and the start of the content. */
export const TabSkeleton = () => {
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <View style={[style.bar, style.tabs]}>
        <View style={[style.shape, { width: 120, height: 20 }]} />
      </View>
      <SkeletonOverview />
    </View>
  );
};

const marketRows = 11;

/** Skeleton of the markets page: tabs, filters and pairs. */
export const MarketSkeleton = () => {
  const style = useStyle(styles);
  const { top } = useSafeAreaInsets();
  // Without favourites, the page opens with the spot pairs, which have filters above the list.
  const { favoriteSymbols = [], isInitialized } = useAccountInfo();
  return (
    <View style={[style.page, { paddingTop: top }]}>
      <View style={style.bar}>
        {[48, 40, 56, 52].map((width) => (
          <View key={width} style={[style.shape, { width, height: 16 }]} />
        ))}
      </View>
      {isInitialized && !favoriteSymbols.length && (
        <View style={style.filters}>
          {[56, 72, 64, 80].map((width) => (
            <View key={width} style={[style.shape, { width, height: 28 }]} />
          ))}
        </View>
      )}
      <View style={style.columns} />
      {/* Waits for the favourites, as the filters above depend on them. */}
      {isInitialized && <SkeletonRows count={marketRows} rowHeight={60} />}
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, overflow: 'hidden', backgroundColor: t.bg },
  bar: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 20, paddingHorizontal: 16 },
  /** Same height as `PageTabs`. */
  tabs: { height: 48 },
  filters: { flexDirection: 'row', gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 4 },
  /** Space for the column headers. */
  columns: { height: 40 },
  shape: { borderRadius: corner.control, backgroundColor: t.fill },
}));
