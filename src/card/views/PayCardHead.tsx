/*
 * Paints a glow and thin curves across the top of a page, then fades them into the page's
 * background. It is positioned absolutely and ignores touches, so it neither takes up space nor
 * blocks the content.
 */
import { useId } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import Svg, { Defs, LinearGradient, Path, RadialGradient, Rect, Stop } from 'react-native-svg';
import { useTheme } from '@/base/theme/styles';

/**
 * The curves start 16 units apart on the left and end 18 apart on the right. They run from x = -20
 * to 395, beyond the view box of 375, so their ends stay out of sight.
 */
const lines = Array.from(
  { length: 11 },
  (_, index) =>
    `M-20 ${150 + index * 16}C90 ${60 + index * 20} 210 ${250 + index * 6} 395 ${70 + index * 18}`,
).join('');

/**
 * Glow in the background of pages about cards. Place it before the content that covers it. `light`: uses the colours of the light
 * mode in dark mode, too.
 */
export const PayCardHead = ({ light = false }: { light?: boolean }) => {
  // Prefix for the ids of both gradients.
  const id = useId();
  // Follows rotation and resizing of the window.
  const { width } = useWindowDimensions();
  const theme = useTheme();
  const isLight = light || theme.isLight;
  // The lower fade ends in this colour. It has to match the page, or an edge would show.
  const background = isLight ? '#FFFFFF' : theme.bg;
  // Keeps the proportions of the view box: a window 750 wide gives a height of 668.
  return (
    <View aria-hidden pointerEvents="none" style={[styles.head, { width, height: (width * 334) / 375 }]}>
      <Svg width="100%" height="100%" viewBox="0 0 375 334" preserveAspectRatio="xMidYMid slice">
        <Defs>
          <RadialGradient id={`${id}light`} cx="0.85" cy="0" rx="0.95" ry="0.9" fx="0.85" fy="0">
            <Stop offset="0" stopColor="#FF7A4D" stopOpacity={isLight ? 0.3 : 0.26} />
            <Stop offset="0.55" stopColor="#8CA0FF" stopOpacity={isLight ? 0.14 : 0.1} />
            <Stop offset="1" stopColor="#8CA0FF" stopOpacity={0} />
          </RadialGradient>
          <LinearGradient id={`${id}end`} x1="0" y1="0" x2="0" y2="1">
            <Stop offset="0.5" stopColor={background} stopOpacity={0} />
            <Stop offset="1" stopColor={background} />
          </LinearGradient>
        </Defs>
        <Rect width={375} height={334} fill={`url(#${id}light)`} />
        <Path d={lines} fill="none" stroke={isLight ? '#292C33' : '#FFFFFF'} strokeOpacity={0.05} />
        <Rect width={375} height={334} fill={`url(#${id}end)`} />
      </Svg>
    </View>
  );
};

const styles = StyleSheet.create({ head: { position: 'absolute', top: 0, start: 0 } });
