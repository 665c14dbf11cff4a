import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { products } from '@/rewards/referrals/products';
import { type RateSplit, splitRates } from '@/rewards/referrals/rates';
import type { LevelInfo, RebateShares } from '@/rewards/referrals/rebateRecords';

const Bar = ({ split }: { split: RateSplit }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { title, userShare, friendsShare } = split;
  const userShareText = num(userShare, { style: 'percent' });
  const friendsShareText = num(friendsShare, { style: 'percent' });
  return (
    <View style={style.product}>
      <View style={style.words}>
        <Text style={style.name}>{st(title)}</Text>
        <Text style={style.value}>
          {st('rebate_split_told', { mine: userShareText, theirs: friendsShareText })}
        </Text>
      </View>
      <View style={style.track}>
        <View style={[style.share, { width: `${userShare * 100}%` }]} />
        <View style={[style.share, { width: `${Number(friendsShare) * 100}%`, opacity: 0.4 }]} />
      </View>
    </View>
  );
};

/**
 * Shares of the trading fees by product: the user's in full color, that of invited friends in a pale one. The exchange keeps the
 * rest of the bar.
 */
export const SplitBars = ({
  levelInfo,
  friendsShares,
}: {
  /** Undefined while loading. */
  levelInfo?: LevelInfo;
  /** Shares of their fees that invited friends get back, as fractions. Without them, the user gets the whole rebate. */
  friendsShares?: RebateShares;
}) => {
  const st = useStr();
  const style = useStyle(styles);
  if (!levelInfo)
    return (
      <View style={style.list}>
        {products.map(({ shareField, title }) => (
          <View key={shareField} style={style.product}>
            <View style={style.words}>
              <Text style={style.name}>{st(title)}</Text>
              <Text style={style.value}>--</Text>
            </View>
            <View style={style.track} />
          </View>
        ))}
      </View>
    );
  // Leaves out products without a rebate. `rate`, the sum of both shares, is rounded down, so it can be 0 beside a small share.
  const splits = splitRates(levelInfo, friendsShares).filter(
    ({ rate, friendsShare }) => rate > 0 || Number(friendsShare) > 0,
  );
  return (
    <View style={style.list}>
      {splits.map((split) => (
        <Bar key={split.shareField} split={split} />
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  list: { gap: 12 },
  product: { gap: 4 },
  words: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  name: { flexShrink: 1, ...font.label, color: t.secondary },
  track: {
    height: 8,
    flexDirection: 'row',
    overflow: 'hidden',
    borderRadius: 4,
    backgroundColor: t.divider,
  },
  share: { backgroundColor: t.accent },
  value: {
    flexShrink: 1,
    textAlign: 'right',
    ...font.label,
    fontWeight: '600',
    color: t.accent,
    fontVariant: ['tabular-nums'],
  },
}));
