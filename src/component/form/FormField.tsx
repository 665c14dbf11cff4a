import { type ReactNode, type Ref, useState } from 'react';
import { Text, TextInput, type TextInputProps, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { FloatingLabel } from './FloatingLabel';
import { useAppStyle } from './useAppStyle';

export interface FormFieldProps extends Omit<
  TextInputProps,
  'style' | 'value' | 'onChangeText' | 'onChange'
> {
  ref?: Ref<TextInput>;
  label: string;
  value: string;
  onChange: (text: string) => void;
  /** What is wrong with the text. */
  error?: string;
  /** Stands at the field's end. */
  button?: ReactNode;
  /** Stands before the field, in the same line. */
  before?: ReactNode;
}

/** A text field with its name on the outline, and below it what is wrong. */
export const FormField = ({
  ref,
  label,
  value,
  onChange,
  error,
  button,
  before,
  ...input
}: FormFieldProps) => {
  const style = useStyle(styles);
  const shared = useAppStyle();
  const theme = useTheme();
  const [isFocused, setFocused] = useState(false);
  const isWrong = error !== undefined;
  return (
    <View style={style.cell}>
      <View style={style.line}>
        {before}
        <View style={[style.box, isFocused && style.focused, isWrong && style.wrong]}>
          <TextInput
            autoCorrect={false}
            autoCapitalize="none"
            {...input}
            ref={ref}
            aria-label={label}
            aria-invalid={isWrong}
            value={value}
            onChangeText={onChange}
            submitBehavior="submit"
            // Browsers go by the older name.
            blurOnSubmit={false}
            onFocus={(event) => {
              setFocused(true);
              input.onFocus?.(event);
            }}
            onBlur={(event) => {
              setFocused(false);
              input.onBlur?.(event);
            }}
            style={[shared.textInput, style.input]}
          />
          {button}
          <FloatingLabel
            text={label}
            isRaised={isFocused || value !== ''}
            restingTop={16}
            fontSizes={[11, 14]}
            background={theme.bg}
            style={isWrong && { color: theme.error }}
          />
        </View>
      </View>
      {isWrong && (
        <Text role="alert" style={style.error}>
          {error}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 8 },
  line: { flexDirection: 'row', gap: 8 },
  box: {
    flex: 1,
    minWidth: 0,
    height: 48,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: t.frame,
  },
  focused: { borderColor: t.accent },
  wrong: { borderColor: t.error },
  // Browsers scroll to the field in use: what is wrong with it comes into sight too.
  input: { flex: 1, minWidth: 0, borderRadius: 8, scrollMarginBottom: 56 },
  error: { fontSize: 12, lineHeight: 16, color: t.error },
}));
