import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, type TextStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { errorAnnouncement, useAnnouncement } from '@/component/text/ErrorText';
import { useReducedMotion } from '@/platform/device/reducedMotion';

export interface FloatingLabelProps {
  text: string;
  /** The field is focused or has a value. */
  isRaised: boolean;
  /** Distance from the top of the box while the label is inside it. */
  restingTop: number;
  /** Distance from the top of the box while raised. By default, on the border. */
  raisedTop?: number;
  fontSizes: [raised: number, resting: number];
  /** Background colour, if it differs from that of the page or sheet. */
  background?: string;
  /** The text is an error that replaces the label. */
  isRejection?: boolean;
  style?: StyleProp<TextStyle>;
}

/** Label of a field: inside while the field is empty, and on its border otherwise. */
export const FloatingLabel = (props: FloatingLabelProps) => {
  const { text, isRaised, restingTop, fontSizes, raisedTop = -8, isRejection = false, style } = props;
  const defaultStyle = useStyle(styles);
  const { bg, card, error } = useTheme();
  useAnnouncement(isRejection ? text : undefined);
  const isInSheet = useDialogTitleId() !== undefined;
  const { background = isInSheet ? card : bg } = props;
  const duration = useReducedMotion() ? 0 : 150;
  const [position] = useState(() => new Animated.Value(isRaised ? 1 : 0));
  useEffect(() => {
    Animated.timing(position, {
      toValue: isRaised ? 1 : 0,
      duration,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start();
  }, [isRaised, position, duration]);
  const [raised, resting] = fontSizes;
  return (
    <Animated.Text
      numberOfLines={1}
      maxFontSizeMultiplier={1.1}
      // Screen readers get the label from the field itself.
      {...(isRejection ? errorAnnouncement : { 'aria-hidden': true })}
      style={[
        defaultStyle.label,
        { backgroundColor: isRaised ? background : 'transparent' },
        {
          top: position.interpolate({ inputRange: [0, 1], outputRange: [restingTop, raisedTop] }),
          fontSize: position.interpolate({ inputRange: [0, 1], outputRange: [resting, raised] }),
        },
        isRejection && { color: error },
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
    // Leaves space for marks above and below Hindi letters, with the same vertical centre.
    lineHeight: 21,
    marginTop: -3,
    color: t.secondary,
    pointerEvents: 'none',
  },
}));
