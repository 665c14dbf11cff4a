/*
 * Draws a shield with a crown in it, hidden from screen readers, so the level also has to appear
 * as text elsewhere. One decision, whether the level is a gold one, picks the fill, the inner
 * outline and the crown's colour. A number parsed from the level goes below the crown, which then
 * shrinks to make room.
 */
import Crown from 'lucide-react-native/icons/crown';
import { StyleSheet, Text, View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, Stop } from 'react-native-svg';
import { isVip } from '@/account/vip/levels';
import { font } from '@/base/theme/font';
import { useTheme } from '@/base/theme/styles';

/**
 * The svg has no `viewBox`, so the paths use these units directly: the outer one spans x 8 to 104
 * and y 3 to 120. Another size needs other paths, or the shield is cropped or off-centre.
 */
const [width, height] = [112, 123];
const outerPath = 'M56 3 104 19v41c0 30-20 50-48 60C28 110 8 90 8 60V19Z';
const innerPath = 'M56 14 94 27v33c0 23-15 39-38 48C33 99 18 83 18 60V27Z';

/** A gold badge for members, and a grey one for others. `level`: "none" while loading. */
export const VipBadge = ({ level }: { level: string }) => {
  const { fill, divider, secondary } = useTheme();
  // `isVip` is true for all levels except the default one, so also for "none".
  const isGold = isVip({ membership: { vipLevel: level } }) && level !== 'none';
  // Market makers have a level without a number.
  const levelNumber = /^vip(\d+)$/.exec(level)?.[1];
  // "vip3" gives the number "3" and a crown of 28. "mm" gives no number, so its crown stays at 44.
  // "vip0" parses to "0", but isn't gold, so its number is hidden.
  const color = isGold ? '#5A4223' : secondary;
  return (
    <View aria-hidden style={styles.container}>
      <Svg width={width} height={height} style={StyleSheet.absoluteFill}>
        <Defs>
          <LinearGradient id="emblem" x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor="#FBE6B8" />
            <Stop offset="1" stopColor="#C6A96C" />
          </LinearGradient>
        </Defs>
        <Path d={outerPath} fill={isGold ? 'url(#emblem)' : fill} />
        <Path d={innerPath} fill="none" stroke={isGold ? '#FFFFFF80' : divider} strokeWidth={2} />
      </Svg>
      <View style={styles.content}>
        <Crown size={isGold && levelNumber ? 28 : 44} strokeWidth={1.5} color={color} />
        {isGold && levelNumber && (
          <Text allowFontScaling={false} style={[styles.levelNumber, { color: color }]}>
            {levelNumber}
          </Text>
        )}
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  container: { width, height, paddingBottom: 8, alignItems: 'center', justifyContent: 'center' },
  content: { alignItems: 'center' },
  levelNumber: { ...font.figure, fontWeight: '700' },
});
