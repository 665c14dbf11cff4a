import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, Platform, StyleSheet, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { getFitFontSize } from '@/component/text/getFitFontSize';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { moveColor } from './figures';
import { PercentAnimHelper, shade } from './PercentAnimHelper';

interface Props {
  /** Whose change it is. What another pair shows is no news. */
  pair: string;
  /** A ratio; nothing while it is not known. */
  change?: number;
  /** The change stands still while false. */
  isLive: boolean;
  /** Also no change stands on the colour of a rise. */
  isNeverStill?: boolean;
}

/** What darkens a change while it fades. */
const Shade = ({ by }: { by: Animated.Value }) => {
  const style = useStyle(styles);
  const opacity = by.interpolate({ inputRange: [0.5, 1], outputRange: [shade, 0] });
  return <Animated.View style={[StyleSheet.absoluteFill, style.shade, { opacity }]} />;
};

/** Browsers add it when it is needed: lists draw hundreds of changes while they scroll. */
const isBrowser = Platform.OS === 'web';

/** How much a pair has risen or fallen, on the colour that says so. */
export const ChangeBadge = ({ pair, change, isLive, isNeverStill = false }: Props) => {
  const style = useStyle(styles);
  const { c_increase_1: increase, c_decrease_1: decrease, fill } = useTheme();
  const num = useNum();
  const isKnown = change !== undefined && Number.isFinite(change);
  const text = isKnown ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--';
  const isStill = useReducedMotion();
  const [fade] = useState(() => new PercentAnimHelper());
  const { view, opacityAnimatedValue } = fade;
  const startAnew = useEffectEvent((_pair: string, _isLive: boolean) => fade.resetAnimation());
  useEffect(() => startAnew(pair, isLive), [pair, isLive]);
  useEffect(() => () => fade.resetAnimation(), [fade]);
  useEffect(() => {
    if (!isStill) fade.onRender(text, isKnown);
  }, [fade, text, isKnown, isStill]);
  const still = isNeverStill && isKnown ? increase : fill;
  const backgroundColor = moveColor(change, { increase, decrease, secondary: still });
  return (
    <View ref={view} style={[style.badge, { backgroundColor }]}>
      {!isBrowser && <Shade by={opacityAnimatedValue} />}
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={1.3}
        style={[
          style.text,
          backgroundColor === fill && style.none,
          { fontSize: getFitFontSize(100, text.length, 15) },
        ]}
      >
        {text}
      </Text>
    </View>
  );
};

const styles = createStyles((t) => ({
  badge: {
    minWidth: 80,
    paddingHorizontal: 4,
    paddingVertical: 8,
    borderRadius: corner.control,
  },
  shade: { borderRadius: corner.control, backgroundColor: t.night },
  text: {
    lineHeight: 19,
    fontWeight: 'bold',
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
    color: t.whiteFont,
  },
  none: { color: t.secondary },
}));
