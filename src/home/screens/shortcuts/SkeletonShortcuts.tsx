import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { mostShortcuts } from '@/home/shortcuts/shortcutKeys';

/** The shortcuts, and the way to all others. */
const places = Array.from({ length: mostShortcuts + 1 }, (_, place) => place);

/** Stands where the shortcuts will be. */
export const SkeletonShortcuts = () => {
  const style = useStyle(styles);
  return (
    <View style={style.grid}>
      {places.map((place) => (
        <View key={place} style={style.cell}>
          <View style={style.icon} />
        </View>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  grid: { flexDirection: 'row', flexWrap: 'wrap', rowGap: 16, marginTop: 12 },
  cell: { width: '25%', height: 60, alignItems: 'center' },
  icon: { width: 40, height: 40, borderRadius: 20, backgroundColor: t.fill },
}));
