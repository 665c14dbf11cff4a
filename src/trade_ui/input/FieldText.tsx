import { useBottomSheetInternal } from '@gorhom/bottom-sheet';
import type { Ref } from 'react';
import { Platform, type StyleProp, TextInput, type TextInputProps, type TextStyle } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';

interface Props extends Omit<TextInputProps, 'style'> {
  ref?: Ref<TextInput>;
  style?: StyleProp<TextStyle>;
}

/** A sheet makes room for the keyboard once it knows that one of its own fields has called for it. */
const useTellSheet = () => {
  const sheet = useBottomSheetInternal(true);
  return (target?: number) => {
    if (Platform.OS !== 'web') sheet?.animatedKeyboardState.set((state) => ({ ...state, target }));
  };
};

/** A browser would leave numbers at the left of right-to-left pages, and draw a second box around what has the focus. */
const inBrowsers: object = Platform.OS === 'web' ? { textAlign: 'start', outlineStyle: 'none' } : {};

/** What is typed into. The box around it shows the focus. */
export const FieldText = ({ style, onFocus, onBlur, ...props }: Props) => {
  const own = useStyle(styles);
  const { secondarySub } = useTheme();
  const tellSheet = useTellSheet();
  return (
    <TextInput
      placeholderTextColor={secondarySub}
      maxFontSizeMultiplier={1.2}
      {...props}
      onFocus={(event) => {
        tellSheet(event.nativeEvent.target);
        onFocus?.(event);
      }}
      onBlur={(event) => {
        tellSheet();
        onBlur?.(event);
      }}
      style={[own.input, inBrowsers, style]}
    />
  );
};

const styles = createStyles((t) => ({
  input: { flex: 1, minWidth: 0, height: '100%', padding: 0, color: t.colorTextAccent },
}));
