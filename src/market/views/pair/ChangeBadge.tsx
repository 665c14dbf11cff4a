import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, Platform, StyleSheet, Text, View } from 'react-native';
import { useReducedMotion } from 'react-native-reanimated';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import { getFitFontSize } from '@/component/text/AutoFitText';
import { hasFallen } from './figures';
import { PercentAnimHelper, shade } from './PercentAnimHelper';

interface Props {
  /** Whose change it is. What another pair shows is no news. */
  pair: string;
  /** A ratio; nothing while it is not known. */
  change?: number;
  /** The change stands still while false. */
  isLive: boolean;
}

/** Browsers fade the plain view by themselves. */
const isBrowser = Platform.OS === 'web';
const Shade = isBrowser ? View : Animated.View;

/** How much a pair has risen or fallen, on the colour that says so. */
export const ChangeBadge = ({ pair, change, isLive }: Props) => {
  const style = useStyle(styles);
  const { $num } = useTranslators();
  const isKnown = change !== undefined && Number.isFinite(change);
  const text = isKnown ? $num(change, { style: 'percent', precision: 2, pad: true }) : '--';
  const isStill = useReducedMotion();
  const [fade] = useState(() => new PercentAnimHelper());
  const { view, opacityAnimatedValue } = fade;
  const opacity = opacityAnimatedValue.interpolate({ inputRange: [0.5, 1], outputRange: [shade, 0] });
  const startAnew = useEffectEvent((_pair: string, _isLive: boolean) => fade.resetAnimation());
  useEffect(() => startAnew(pair, isLive), [pair, isLive]);
  useEffect(() => () => fade.resetAnimation(), [fade]);
  useEffect(() => {
    if (!isStill) fade.onRender(text, isKnown);
  }, [fade, text, isKnown, isStill]);
  const colour = isKnown ? (hasFallen(change) ? style.fallen : style.risen) : style.unknown;
  return (
    <View style={[style.badge, colour]}>
      <Shade ref={view} style={[StyleSheet.absoluteFill, style.shade, !isBrowser && { opacity }]} />
      <Text
        numberOfLines={1}
        style={[style.text, !isKnown && style.none, { fontSize: getFitFontSize(100, text.length, 15) }]}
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
    borderRadius: 8,
    overflow: 'hidden',
  },
  shade: { opacity: 0, backgroundColor: t.c_292C33_26282C },
  text: {
    lineHeight: 19,
    fontWeight: 'bold',
    fontVariant: ['tabular-nums'],
    textAlign: 'center',
    color: t.whiteFont,
  },
  risen: { backgroundColor: t.c_increase_1 },
  fallen: { backgroundColor: t.c_decrease_1 },
  unknown: { backgroundColor: t.fill },
  none: { color: t.secondary },
}));
