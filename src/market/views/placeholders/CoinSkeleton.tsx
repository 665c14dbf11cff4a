/*
 * Imitates a pair's page with plain blocks under a header that has an empty title. Only the chart
 * block stretches; the other blocks have fixed heights, so it takes whatever height is left. A
 * `note` is both drawn in the chart block and used as the accessibility label, which otherwise is
 * the translated loading text.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PageHeader } from '@/component/page/PageHeader';

/**
 * The values serve only as keys. Four rows of 16 with three gaps of 12 take 100 of the 140 that
 * `rows` is high, so centring leaves 20 above and below.
 */
const rows = [1, 2, 3, 4];

/** Placeholder for the page of a pair. `note`: text in place of the chart, for example if loading takes long. */
export const CoinSkeleton = ({ note }: { note?: string }) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.page}>
      <PageHeader title="" />
      <View role="status" aria-label={note ?? st('common_loading')} style={style.shapes}>
        <View style={[style.shape, { width: 136, height: 28 }]} />
        <View style={[style.shape, { width: 216, height: 20 }]} />
        <View style={[style.shape, { width: 280, height: 12 }]} />
        <View style={[style.shape, style.chart]}>
          {note !== undefined && <Text style={style.note}>{note}</Text>}
        </View>
        <View style={style.rows}>
          {rows.map((row) => (
            <View key={row} style={[style.shape, { height: 16 }]} />
          ))}
        </View>
        <View style={[style.shape, { height: 48 }]} />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  page: { flex: 1, backgroundColor: t.bg },
  shapes: { flex: 1, gap: 12, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 12 },
  chart: { flex: 1, marginTop: 40, padding: 32, justifyContent: 'center' },
  note: { ...font.body, color: t.secondary, textAlign: 'center' },
  rows: { height: 140, gap: 12, justifyContent: 'center' },
  shape: { borderRadius: corner.control, backgroundColor: t.fill },
}));
