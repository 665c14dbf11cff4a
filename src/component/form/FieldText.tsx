import type { Ref } from 'react';
import { Platform, type StyleProp, TextInput, type TextInputProps, type TextStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';

interface Props extends Omit<TextInputProps, 'style'> {
  ref?: Ref<TextInput>;
  style?: StyleProp<TextStyle>;
}

/** A browser would leave numbers at the left of right-to-left pages, and draw a second box around what has the focus. */
const inBrowsers: object =
  // They also scroll to the field in use: what is said below it comes into sight too.
  Platform.OS === 'web' ? { textAlign: 'start', outlineStyle: 'none', scrollMarginBottom: 56 } : {};

/** What is typed into. The box around it shows the focus. */
export const FieldText = ({ style, ...props }: Props) => {
  const own = useStyle(styles);
  const { secondary } = useTheme();
  return (
    <TextInput
      placeholderTextColor={secondary}
      maxFontSizeMultiplier={1.2}
      {...props}
      style={[own.input, inBrowsers, style]}
    />
  );
};

const styles = createStyles((t) => ({
  input: { flex: 1, minWidth: 0, alignSelf: 'stretch', padding: 0, color: t.accent },
}));
