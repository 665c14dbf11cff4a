// Spare: belongs to the interface of this area, but no page uses it at present.

import { useEffect, useState } from 'react';
import { Animated, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';

/**
 * Both styles are applied after the built-in ones and override them. A new box colour in
 * `textContainer` needs the same `borderBottomColor` in `arrowStyle`, or the triangle no longer
 * matches.
 */
interface Props {
  text: string;
  textContainer?: StyleProp<ViewStyle>;
  arrowStyle?: StyleProp<ViewStyle>;
}

/** Animated hint below another view. */
export const ArrowView = ({ text, textContainer, arrowStyle }: Props) => {
  const style = useStyle(styles);
  // The initialiser runs once, so every render shares one value and the effect doesn't restart.
  const [progress] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const spring = Animated.spring(progress, {
      toValue: 1,
      friction: 3,
      // `Animated` adds an offset to this value, so it can be negative.
      tension: -6,
      useNativeDriver: Constants.useNativeDriver,
    });
    const timer = setTimeout(() => spring.start(), 500);
    // Unmounting within the first 500 ms cancels the pending start; later, it stops the running
    // spring.
    return () => {
      clearTimeout(timer);
      spring.stop();
    };
  }, [progress]);
  // Grows from 0.8 to 1.2 and settles at 1: progress 0.75 gives 1.1. When the spring overshoots,
  // the last segment continues, so 1.1 gives 0.96.
  const scale = progress.interpolate({ inputRange: [0, 0.5, 1], outputRange: [0.8, 1.2, 1] });
  return (
    <Animated.View style={{ transform: [{ scale }] }}>
      <View style={[style.arrow, arrowStyle]} />
      <View style={[style.box, textContainer]}>
        <Text style={style.text}>{text}</Text>
      </View>
    </Animated.View>
  );
};

const styles = createStyles((t) => ({
  // Triangle.
  arrow: {
    width: 0,
    height: 0,
    alignSelf: 'center',
    borderLeftWidth: 4.5,
    borderRightWidth: 4.5,
    borderBottomWidth: 9,
    borderLeftColor: 'transparent',
    borderRightColor: 'transparent',
    borderBottomColor: t.velkor,
  },
  box: { padding: 10, borderRadius: 5, backgroundColor: t.velkor },
  text: { fontSize: 14, fontWeight: 'bold', color: '#FFFFFF' },
}));
