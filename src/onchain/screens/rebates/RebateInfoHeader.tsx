import { memo } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import Svg, { Path } from 'react-native-svg';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { GradientFill } from '@/component/drawing/GradientFill';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { useWalletColors } from '@/onchain/views/brand';

/**
 * Examples of traded amounts and their rebates. `x` and `y`: position of the dot, which has to be on the curve below. `tipX` and
 * `tipY`: left and top edge of its text. All are relative to the size of the chart.
 */
const tiers = [
  { amount: '$10k', reward: '$50', x: '31%', y: '82%', tipX: '18%', tipY: '37%' },
  { amount: '$100k', reward: '$500', x: '50%', y: '75%', tipX: '35%', tipY: '28%' },
  { amount: '$1000k', reward: '$5000', x: '85%', y: '2%', tipX: '46%', tipY: '0%' },
] as const;

const dot = 10;

/** Chart that shows how rebates increase with the traded amount. */
export const RebateInfoHeader = memo(() => {
  const st = useStr();
  const style = useStyle(styles);
  const { primaryL1, bgSub } = useTheme();
  const { amber } = useWalletColors();
  // Without the margins and paddings of the header.
  const width = useWindowDimensions().width - 72;
  const height = (width * 119) / 303;
  return (
    <View style={style.header}>
      <GradientFill colors={[primaryL1, bgSub]} end={[0.6, 1]} />
      <Text role="heading" style={style.title}>
        {st('onchain_rebate_more')}
      </Text>
      <LeftToRight style={{ width, height, marginTop: 16 }}>
        <Svg width={width} height={height} viewBox="0 0 100 100" preserveAspectRatio="none">
          <Path
            d="M0 92C20 90 26 84 31 82S44 80 50 75S82 70 85 2"
            fill="none"
            stroke={amber}
            strokeWidth={2}
            vectorEffect="non-scaling-stroke"
          />
        </Svg>
        {tiers.map(({ amount, reward, x, y, tipX, tipY }) => (
          <View key={amount} style={{ position: 'absolute', inset: 0 }}>
            <View style={[style.dot, { left: x, top: y, backgroundColor: amber, borderColor: primaryL1 }]} />
            <View style={[style.tip, { left: tipX, top: tipY, right: `${100 - Number.parseInt(x, 10)}%` }]}>
              <Text allowFontScaling={false} style={style.amount}>
                {amount}
              </Text>
              <Text allowFontScaling={false} style={[style.reward, { color: amber }]}>
                {reward}
              </Text>
            </View>
          </View>
        ))}
      </LeftToRight>
    </View>
  );
});

const styles = createStyles((t) => ({
  header: { marginHorizontal: 16, padding: 20, borderRadius: 16, overflow: 'hidden' },
  title: { ...font.title, fontWeight: '600', color: t.accent },
  dot: {
    position: 'absolute',
    width: dot,
    height: dot,
    marginLeft: -dot / 2,
    marginTop: -dot / 2,
    borderRadius: dot / 2,
    borderWidth: 2,
  },
  // The text ends above or next to its dot.
  tip: { position: 'absolute', alignItems: 'flex-end', paddingRight: dot },
  amount: { ...font.tag, color: t.secondary },
  reward: { ...font.label, fontWeight: '600' },
}));
