import { useEffect, useState } from 'react';
import { Animated, type StyleProp, Text, View, type ViewStyle } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { Constants } from '@/platform/build/constants';

// Spare: a piece of the kit that no page shows today.

interface Props {
  text: string;
  textContainer?: StyleProp<ViewStyle>;
  arrowStyle?: StyleProp<ViewStyle>;
}

/** A hint that springs up below what it speaks of. */
export const ArrowView = ({ text, textContainer, arrowStyle }: Props) => {
  const style = useStyle(styles);
  const [growth] = useState(() => new Animated.Value(0));
  useEffect(() => {
    const spring = Animated.spring(growth, {
      toValue: 1,
      friction: 3,
      tension: -6,
      useNativeDriver: Constants.useNativeDriver,
    });
    const timer = setTimeout(() => spring.start(), 500);
    return () => {
      clearTimeout(timer);
      spring.stop();
    };
  }, [growth]);
  const scale = growth.interpolate({ inputRange: [0, 0.5, 1], outputRange: [0.8, 1.2, 1] });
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
  // The upper half of a turned square, as wide as it is high.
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
