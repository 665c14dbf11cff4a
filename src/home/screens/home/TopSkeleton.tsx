import { useWindowDimensions, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SkeletonShortcuts } from '@/home/screens/shortcuts/SkeletonShortcuts';

const pageEdge = 16;

/** Skeleton of the top of the home page, for signed-in users. */
export const TopSkeleton = () => {
  const st = useStr();
  const style = useStyle(styles);
  // The width is fixed, as the skeleton is also used inside containers with a padding.
  const width = useWindowDimensions().width - 2 * pageEdge;
  return (
    <View role="status" aria-label={st('common_loading')} style={style.top}>
      <View style={[style.shape, style.figure]} />
      <View style={[style.shape, style.line]} />
      <View style={[style.shape, style.chart, { width }]} />
      <View style={{ width }}>
        <SkeletonShortcuts />
      </View>
    </View>
  );
};

const styles = createStyles((t) => ({
  top: { alignItems: 'center', paddingTop: 40 },
  shape: { borderRadius: corner.tag, backgroundColor: t.fill },
  figure: { width: 176, height: 36 },
  line: { width: 128, height: 16, marginTop: 12 },
  chart: { height: 72, marginTop: 20, borderRadius: corner.card },
}));
