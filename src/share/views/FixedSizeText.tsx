import { Text, type TextProps } from 'react-native';

/** Ignores the system's font size, as the picture has a fixed size. */
export const FixedSizeText = (props: TextProps) => <Text allowFontScaling={false} {...props} />;
