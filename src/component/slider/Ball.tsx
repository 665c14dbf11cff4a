import { type StyleProp, View, type ViewStyle } from 'react-native';

interface Props {
  size: number;
  fillColor?: string;
  borderWidth?: number;
  borderColor?: string;
  style?: StyleProp<ViewStyle>;
}

/** Thumb of a slider, or one of the marks on its track. */
export const Ball = ({ size, fillColor, borderWidth, borderColor, style }: Props) => (
  <View
    style={[
      {
        width: size,
        height: size,
        borderRadius: size / 2,
        backgroundColor: fillColor,
        borderWidth,
        borderColor,
      },
      style,
    ]}
  />
);
