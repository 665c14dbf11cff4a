import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, Platform, StyleSheet, Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { corner } from '@/base/theme/corner';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { getFitFontSize } from '@/component/text/getFitFontSize';
import { useReducedMotion } from '@/platform/device/reducedMotion';
import { changeColor } from './changeColor';
import { maxShadeOpacity, PercentAnimHelper } from './PercentAnimHelper';

interface Props {
  /** Key of the pair. When it changes, the new value is shown without an animation. */
  pairKey: string;
  /** As a fraction. Undefined while loading. */
  change?: number;
  /** Whether the price is updated. After a pause, the next value is shown without an animation. */
  isLive: boolean;
  /** Uses the colour of a rise for an unchanged price. */
  isAlwaysColored?: boolean;
}

/** Darkens the badge during the animation on phones. */
const Shade = ({ animatedValue }: { animatedValue: Animated.Value }) => {
  const style = useStyle(styles);
  // The value falls from 1 to 0.5 during the animation, and returns to 1.
  const opacity = animatedValue.interpolate({ inputRange: [0.5, 1], outputRange: [maxShadeOpacity, 0] });
  return <Animated.View style={[StyleSheet.absoluteFill, style.shade, { opacity }]} />;
};

/**
 * Browsers don't need `Shade`: there, `PercentAnimHelper` adds an element to the badge during each animation. A permanent one would
 * slow down scrolling, as lists render hundreds of badges.
 */
const isBrowser = Platform.OS === 'web';

/**
 * Price change in percent, on a coloured background, which darkens briefly when the text changes. The text has no `numberOfLines`,
 * which would slow down scrolling in browsers: the badge grows instead.
 */
export const ChangeBadge = ({ pairKey, change, isLive, isAlwaysColored = false }: Props) => {
  const style = useStyle(styles);
  const { c_increase_1: increase, c_decrease_1: decrease, fill } = useTheme();
  const num = useNum();
  const hasValue = change !== undefined && Number.isFinite(change);
  const text = hasValue ? num(change, { style: 'percent', precision: 2, pad: true, sign: 'always' }) : '--';
  const isReduced = useReducedMotion();
  const [fade] = useState(() => new PercentAnimHelper());
  const { view, opacityAnimatedValue } = fade;
  // Makes the next value appear without an animation, after a pause or for another pair. The parameters are unused: the effect only
  // has to run when they change.
  const resetFade = useEffectEvent((_pair: string, _isLive: boolean) => fade.resetAnimation());
  useEffect(() => resetFade(pairKey, isLive), [pairKey, isLive]);
  useEffect(() => () => fade.resetAnimation(), [fade]);
  useEffect(() => {
    if (!isReduced) fade.onRender(text, hasValue);
  }, [fade, text, hasValue, isReduced]);
  const unchangedColor = isAlwaysColored && hasValue ? increase : fill;
  const backgroundColor = changeColor(change, { increase, decrease, secondary: unchangedColor });
  return (
    <View ref={view} style={[style.badge, { backgroundColor }]}>
      {!isBrowser && <Shade animatedValue={opacityAnimatedValue} />}
      <Text
        maxFontSizeMultiplier={1.3}
        style={[
          style.text,
          backgroundColor === fill && style.neutralText,
          // 15, or smaller if the text is wider than 100 points.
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
  neutralText: { color: t.secondary },
}));
