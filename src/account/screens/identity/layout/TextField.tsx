/*
 * Wraps the shared input with a label and an error text below it. The caller works out the problem
 * on each render, and the field only decides when to show it. Red label, red border,
 * `aria-invalid` and the alert all follow one value, so they appear and vanish together.
 */
import { useState } from 'react';
import { Text, View } from 'react-native';
import { createStyles, useStyle, useTheme } from '@/app/base/theme/styles';
import { CustomInput, type CustomInputProps } from '@/trade_ui/input/CustomInput';

interface Props extends Omit<CustomInputProps, 'label' | 'theme' | 'labelStyle' | 'borderColor'> {
  label: string;
  /** What is wrong with the text; told once the user has left the field. */
  problem?: string;
}

/** A text field that says below it what is wrong. */
export const TextField = ({ label, problem, onBlur, ...input }: Props) => {
  const style = useStyle(styles);
  const theme = useTheme();
  const [isLeft, setLeft] = useState(false);
  // `isLeft` never goes back to false, so after the first blur the message follows each keystroke.
  // An empty field shows none, even after it was left.
  const shown = isLeft && input.value ? problem : undefined;
  return (
    <View style={style.field}>
      <CustomInput
        {...input}
        theme={theme}
        label={label}
        aria-invalid={shown !== undefined}
        labelStyle={[style.label, shown !== undefined && { color: theme.error }]}
        borderColor={shown === undefined ? undefined : theme.error}
        onBlur={(event) => {
          // This handler comes after the spread and replaces the caller's, so it has to pass the
          // event on.
          setLeft(true);
          onBlur?.(event);
        }}
        style={[style.input, input.style]}
      />
      {shown !== undefined && (
        <Text role="alert" style={style.problem}>
          {shown}
        </Text>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  field: { flexGrow: 1, flexShrink: 1, gap: 4 },
  input: { minHeight: 46 },
  label: { backgroundColor: t.c_FFFFFF_121317 },
  problem: { fontSize: 12, lineHeight: 16, color: t.error },
}));
