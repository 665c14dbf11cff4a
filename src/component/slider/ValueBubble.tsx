/*
 * Draws a text label with a small arrow under it, centred over the thumb of a slider. The
 * component keeps no state: the parent passes the text and mounts it only while there is a text to
 * show, and the colours follow the theme.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SliderBigBallSize, SliderTipHeight, SliderTipWidth } from './sizes';

/** Shows the current value above the thumb. Its position is relative to the thumb's container. */
export const ValueBubble = ({ text }: { text: string }) => {
  const style = useStyle(styles);
  return (
    <View style={style.bubble}>
      <View style={style.label}>
        <Text style={style.text}>{text}</Text>
      </View>
      <View style={style.arrow} />
    </View>
  );
};

const styles = createStyles((t) => {
  const color = t.isDark ? t.accentSub : t.accent;
  // With a thumb of 14 and a box of 180, `left` is (14 - 180) / 2 = -83, which centres the box on
  // the thumb. The box is wider than most labels, so `pointerEvents` lets touches pass through it.
  return {
    bubble: {
      position: 'absolute',
      bottom: SliderBigBallSize + 2,
      left: (SliderBigBallSize - SliderTipWidth) / 2,
      width: SliderTipWidth,
      height: SliderTipHeight,
      alignItems: 'center',
      justifyContent: 'flex-end',
      pointerEvents: 'none',
    },
    label: {
      height: 17,
      paddingHorizontal: 4,
      borderRadius: 2,
      justifyContent: 'center',
      backgroundColor: color,
    },
    text: {
      ...font.tag,
      fontVariant: ['tabular-nums'],
      color: t.isDark ? '#26282C' : '#FFFFFF',
    },
    arrow: {
      width: 0,
      height: 0,
      borderTopWidth: 4,
      borderTopColor: color,
      borderLeftWidth: 4,
      borderRightWidth: 4,
      borderLeftColor: 'transparent',
      borderRightColor: 'transparent',
    },
  };
});
