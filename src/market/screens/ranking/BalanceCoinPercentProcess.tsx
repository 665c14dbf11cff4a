/*
 * Draws a track and a fill whose width is the share in percent: 0.25 gives 25%, and 1.4 is cut to
 * 100%. Zero, negative and NaN shares draw no fill.
 */
import { View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';

/** A thin bar that is filled as far as a share of 1 goes. */
export const BalanceCoinPercentProcess = ({ percent }: { percent: number }) => {
  const style = useStyle(styles);
  const width = `${Math.min(Math.max(percent, 0), 1) * 100}%` as const;
  return (
    <View accessible={false} style={style.track}>
      {percent > 0 && <View style={[style.fill, { width }]} />}
    </View>
  );
};

/**
 * The minimum width keeps a tiny share visible: 0.001 would otherwise be a tenth of a percent of
 * the track.
 */
const styles = createStyles((t) => ({
  track: {
    height: 3,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: t.isDark ? '#1F232D' : '#EDEDED',
  },
  fill: { height: '100%', minWidth: 2, borderRadius: 2, backgroundColor: t.secondary },
}));
