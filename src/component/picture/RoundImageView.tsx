import type { ImageProps } from 'expo-image';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTheme } from '@/base/theme/styles';
import { createUserAgent } from '@/network/edition/edition';
import { Constants } from '@/platform/build/constants';
import { DecorativeImage } from './DecorativeImage';

interface Props {
  size: number;
  source: ImageProps['source'];
  /** Style of the outer circle. A padding creates a ring around the picture. */
  style?: StyleProp<ViewStyle>;
  imageStyle?: ImageProps['style'];
}

const circle = (side: number) =>
  ({ width: side, height: side, borderRadius: side / 2, overflow: 'hidden' }) as const;

/** Adds the app's user agent, which image servers expect. Browsers only send their own. */
const withUserAgent = (source: Props['source']): Props['source'] =>
  typeof source === 'string' && Constants.os !== 'web'
    ? { uri: source, headers: { 'User-Agent': createUserAgent() } }
    : source;

/** A round picture, hidden from screen readers. */
export const RoundImageView = ({ size, source, style, imageStyle }: Props) => {
  const { fill: backgroundColor } = useTheme();
  const { padding } = StyleSheet.flatten(style) ?? {};
  const inner = size - 2 * (typeof padding === 'number' ? padding : 0);
  return (
    <View aria-hidden style={[circle(size), style]}>
      <View style={circle(inner)}>
        <DecorativeImage
          contentFit="cover"
          source={withUserAgent(source)}
          style={[{ width: inner, height: inner, backgroundColor }, imageStyle]}
        />
      </View>
    </View>
  );
};
