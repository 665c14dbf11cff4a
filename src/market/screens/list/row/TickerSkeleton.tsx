/*
 * Draws grey shapes in the layout of real rows, with one label for screen readers in place of any
 * content. When `useLoadTimeout` reports that loading is late, a text appears above the rows,
 * which stay.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { useLoadTimeout } from '@/component/hooks/useLoadTimeout';

/**
 * The indexes serve as keys, which is enough because the rows never change order. Twelve rows of
 * 60 are 720 high, and the list cuts off what doesn't fit.
 */
const rows = Array.from({ length: 12 }, (_, index) => index);

/** Placeholder for a list of pairs until the catalogue is loaded, which is retried until it succeeds. */
export const TickerSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  const { isLate } = useLoadTimeout();
  return (
    <View role="status" aria-label={st('common_loading')} style={style.list}>
      {isLate && <Text style={style.late}>{st('market_list_late')}</Text>}
      {rows.map((index) => (
        <View key={index} style={style.row}>
          <View style={style.icon} />
          <View style={style.names}>
            <View style={[style.shape, { width: 88 }]} />
            <View style={[style.shape, style.low, { width: 48 }]} />
          </View>
          <View style={[style.shape, { width: 64 }]} />
          <View style={style.badge} />
        </View>
      ))}
    </View>
  );
};

/**
 * Height, gap, padding and icon size repeat those of the row in `TickerItem`, so that little moves
 * when the pairs replace the placeholder. Change them together.
 */
const styles = createStyles((t) => ({
  list: { flex: 1, overflow: 'hidden' },
  late: { padding: 16, ...font.body, textAlign: 'center', color: t.secondary },
  row: { height: 60, flexDirection: 'row', alignItems: 'center', gap: 12, paddingHorizontal: 16 },
  icon: { width: 28, height: 28, borderRadius: 14, backgroundColor: t.fill },
  names: { flex: 1, gap: 8 },
  shape: { height: 14, borderRadius: corner.tag, backgroundColor: t.fill },
  low: { height: 10 },
  badge: { width: 80, height: 35, borderRadius: corner.control, backgroundColor: t.fill },
}));
