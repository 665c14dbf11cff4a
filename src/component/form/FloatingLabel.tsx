import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, type TextStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { spokenError, useAnnounced } from '@/component/text/ErrorText';
import { useReducedMotion } from '@/platform/device/reducedMotion';

export interface FloatingLabelProps {
  text: string;
  /** Out of the way, because something is or will be typed. */
  isRaised: boolean;
  /** From the top of the box while it rests. */
  restingTop: number;
  /** From there while something is or will be typed; on the border, unless told otherwise. */
  raisedTop?: number;
  fontSizes: [raised: number, resting: number];
  /** The colour behind the field, where it is neither that of the page nor that of the sheet. */
  background?: string;
  /** It says why the text can't be used, in place of the field's name. */
  isRefusal?: boolean;
  style?: StyleProp<TextStyle>;
}

/** A field's name: inside an empty field, on the border of one in use. */
export const FloatingLabel = (props: FloatingLabelProps) => {
  const { text, isRaised, restingTop, fontSizes, raisedTop = -8, isRefusal = false, style } = props;
  const own = useStyle(styles);
  const { bg, card, error } = useTheme();
  useAnnounced(isRefusal ? text : undefined);
  const isInSheet = useDialogTitleId() !== undefined;
  const { background = isInSheet ? card : bg } = props;
  const duration = useReducedMotion() ? 0 : 150;
  const [place] = useState(() => new Animated.Value(isRaised ? 1 : 0));
  useEffect(() => {
    Animated.timing(place, {
      toValue: isRaised ? 1 : 0,
      duration,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start();
  }, [isRaised, place, duration]);
  const [raised, resting] = fontSizes;
  return (
    <Animated.Text
      numberOfLines={1}
      maxFontSizeMultiplier={1.1}
      {...(isRefusal ? spokenError : { 'aria-hidden': true })}
      style={[
        own.label,
        { backgroundColor: isRaised ? background : 'transparent' },
        {
          top: place.interpolate({ inputRange: [0, 1], outputRange: [restingTop, raisedTop] }),
          fontSize: place.interpolate({ inputRange: [0, 1], outputRange: [resting, raised] }),
        },
        isRefusal && { color: error },
        style,
      ]}
    >
      {text}
    </Animated.Text>
  );
};

const styles = createStyles((t) => ({
  label: {
    position: 'absolute',
    start: 10,
    maxWidth: '90%',
    paddingHorizontal: 2,
    // High enough for the marks above and below Hindi letters, around the same middle.
    lineHeight: 21,
    marginTop: -3,
    color: t.secondary,
    pointerEvents: 'none',
  },
}));
