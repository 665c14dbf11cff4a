import { type ReactNode, type Ref, useEffect, useId, useImperativeHandle, useRef, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { browserStyle } from '@/component/form/browserStyle';
import { describedByError } from '@/component/form/describedByError';
import { FloatingLabel } from '@/component/form/FloatingLabel';
import { toAsciiDigits } from '@/component/form/number/toAsciiDigits';
import { useEffectOnce } from '@/component/hooks/timing';
import { ErrorText } from '@/component/text/ErrorText';

const codeLength = 6;

/**
 * Extracts the code from typed or pasted text: "Your code is 123 456." returns "123456". Ignores further digits after a complete
 * code. Without a code of six digits, returns all digits, so that the user notices the mistake.
 */
export const extractCode = (enteredText: string, previousCode = ''): string => {
  const text = toAsciiDigits(enteredText);
  const [, start, end] = /(?<!\d)(\d{3})[\s-]?(\d{3})(?!\d)/.exec(text) ?? [];
  if (start && end) return start + end;
  const digits = text.replace(/\D/g, '');
  return previousCode.length === codeLength && digits.startsWith(previousCode) ? previousCode : digits;
};

export interface CodeInputProps {
  ref?: Ref<TextInput>;
  /** Where the code was sent. */
  title?: string;
  label: string;
  value: string;
  onChange: (code: string) => void;
  /** Shown below the field. A new text also focuses the field. */
  error?: string;
  /** Focuses the field when the page opens. */
  hasAutoFocus?: boolean;
  /**
   * Pass a new object to focus the field. Forms do that when the user presses Enter in another field, and this one is still empty.
   */
  focusRequest?: object;
  onFocus?: () => void;
  /** Called by Enter, or by the keyboard's submit key. */
  onSubmit?: () => void;
}

interface Props extends CodeInputProps {
  /** Shown at the end of the field. */
  button?: ReactNode;
  /** Shown below the field. */
  children?: ReactNode;
}

/** Field for a six-digit code, with support for autofill and pasting. */
export const CodeInput = ({ ref, ...props }: Props) => {
  const { title, label, value, onChange, error, focusRequest, button, children } = props;
  const style = useStyle(styles);
  const theme = useTheme();
  const [isFocused, setFocused] = useState(false);
  const input = useRef<TextInput>(null);
  const errorId = useId();
  useImperativeHandle(ref, () => input.current!);
  useEffectOnce(() => {
    if (props.hasAutoFocus) input.current?.focus();
  });
  useEffect(() => {
    if (error !== undefined || focusRequest) input.current?.focus();
  }, [error, focusRequest]);
  return (
    <View style={style.cell}>
      {title !== undefined && <Text style={style.title}>{title}</Text>}
      <View style={[style.box, isFocused && style.focused, error !== undefined && style.wrong]}>
        <TextInput
          ref={input}
          aria-label={label}
          aria-invalid={error !== undefined}
          {...describedByError(errorId, error)}
          value={value}
          onChangeText={(text) => onChange(extractCode(text, value))}
          autoComplete="one-time-code"
          textContentType="oneTimeCode"
          inputMode="numeric"
          returnKeyType="done"
          onSubmitEditing={props.onSubmit}
          blurOnSubmit={false}
          onFocus={() => {
            setFocused(true);
            props.onFocus?.();
          }}
          onBlur={() => setFocused(false)}
          style={[style.input, browserStyle]}
        />
        {button}
        <FloatingLabel
          text={label}
          isRaised={isFocused || value !== ''}
          restingTop={14}
          fontSizes={[11, 14]}
          background={theme.bg}
          style={error !== undefined && { color: theme.error }}
        />
      </View>
      {error !== undefined && (
        <ErrorText id={errorId} style={style.error}>
          {error}
        </ErrorText>
      )}
      {children}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 12 },
  title: { ...font.body, color: t.secondary },
  box: {
    minHeight: 46,
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: corner.control,
    borderColor: t.outline,
  },
  focused: { borderColor: t.accent },
  wrong: { borderColor: t.error },
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingHorizontal: 12,
    fontSize: 18,
    fontWeight: '600',
    letterSpacing: 3,
    fontVariant: ['tabular-nums'],
    color: t.accent,
  },
  error: { marginTop: -4, ...font.label, color: t.error },
}));
