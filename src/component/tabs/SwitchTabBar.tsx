/*
 * Draws a two-sided switch whose selection belongs to the parent: a tap only calls `onSelected`,
 * and nothing moves until a new `value` arrives as a prop. That value restyles the titles in the
 * same render, while an effect moves the marker through an animated position. The marker comes
 * before the titles in the tree, so it lies beneath them.
 */
import { useEffect, useState } from 'react';
import { Animated, Easing, type StyleProp, Text, type TextStyle, View, type ViewStyle } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { useReducedMotion } from '@/platform/device/reducedMotion';

/** The marker's position is calculated from these values, 0 and 1. In right-to-left languages, the sides are swapped. */
export enum SwitchTabItem {
  left,
  right,
}

interface Props {
  leftTitle: string;
  rightTitle: string;
  value: SwitchTabItem;
  onSelected: (side: SwitchTabItem) => void;
  /** Whether the marker slides to the other side. */
  useAnim?: boolean;
  height?: number;
  borderRadius?: number;
  selectBorderRadius?: number;
  titleStyle?: StyleProp<TextStyle>;
  style?: StyleProp<ViewStyle>;
}

/** A switch between two options, with a marker on the selected side. */
export const SwitchTabBar = ({
  leftTitle,
  rightTitle,
  value,
  onSelected,
  useAnim = true,
  ...appearance
}: Props) => {
  // The marker's default radius is 1 less than the bar's, like its gap of 1 at the top and bottom.
  // A caller that changes one radius should usually pass the other too.
  const { height = 26, borderRadius = 8, selectBorderRadius = 7, titleStyle, style } = appearance;
  const ownStyle = useStyle(styles);
  const isNotAnimated = useReducedMotion() || !useAnim;
  // With 0, the effect still runs and puts the marker on the new side, but without a slide.
  const duration = isNotAnimated ? 0 : 200;
  // Created once from the first `value`, so the marker starts on the selected side. Later values
  // reach it only through the effect.
  const [position] = useState(() => new Animated.Value(value));
  useEffect(() => {
    // After a quick second tap, the new animation replaces the running one and continues from
    // where the marker is. The native driver can't animate layout properties such as `start`.
    Animated.timing(position, {
      toValue: value,
      duration,
      easing: Easing.out(Easing.cubic),
      useNativeDriver: false,
    }).start();
  }, [position, value, duration]);
  // The marker is half as wide as the bar, so 50% puts it on the second side. Midway, a position
  // of 0.5 gives 25%.
  const start = position.interpolate({ inputRange: [0, 1], outputRange: ['0%', '50%'] });
  const sides = [
    [SwitchTabItem.left, leftTitle],
    [SwitchTabItem.right, rightTitle],
  ] as const;
  return (
    <View role="tablist" style={[ownStyle.bar, { height, borderRadius }, style]}>
      <Animated.View style={[ownStyle.marker, { start, borderRadius: selectBorderRadius }]} />
      {sides.map(([side, title]) => (
        <TouchableOpacity
          key={side}
          role="tab"
          aria-selected={side === value}
          hitSlop={{ top: 10, bottom: 10 }}
          onPress={() => onSelected(side)}
          style={ownStyle.side}
        >
          <Text
            numberOfLines={1}
            maxFontSizeMultiplier={1.2}
            style={[ownStyle.title, side === value && ownStyle.selectedTitle, titleStyle]}
          >
            {title}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

const styles = createStyles((t) => ({
  bar: { flexDirection: 'row', padding: 1, backgroundColor: t.fill },
  marker: {
    position: 'absolute',
    top: 1,
    bottom: 1,
    width: '50%',
    borderWidth: 1,
    borderColor: t.fill,
    backgroundColor: t.chosen,
  },
  side: { flex: 1, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 4 },
  title: { ...font.label, color: t.accentSub },
  selectedTitle: { color: t.accent, fontWeight: '600' },
}));
