import { type ReactNode, use, useId, useState } from 'react';
import { View } from 'react-native';
import { useRightToLeft } from '@/base/texts/useRightToLeft';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ErrorText } from '@/component/text/ErrorText';
import { pressPrimaryAction } from '@/platform/page/primaryAction';
import { CustomInput, type CustomInputProps } from './CustomInput';
import { describedByError } from './describedByError';
import { FormFields } from './nextField';

export interface FormFieldProps extends Omit<
  CustomInputProps,
  'style' | 'children' | 'onChange' | 'onTextChanged' | 'rejection' | 'aria-invalid'
> {
  label: string;
  value: string;
  onChange: (text: string) => void;
  /** Error text that appears immediately. */
  error?: string;
  /** Error text of the typed value. Appears only after the user has left the field or pressed Enter. */
  problem?: string;
  /** Shown below the field if there is no error. */
  hint?: string;
  /** Shown at the end of the field. */
  button?: ReactNode;
  /** Area code of a phone number. In all languages, it is to the left of the number. */
  before?: ReactNode;
}

/**
 * A text field with its error or hint below. By default, Enter presses the page's primary action or focuses the next field of a
 * form.
 */
export const FormField = (props: FormFieldProps) => {
  const { onChange, error, problem, hint, button, before, ...input } = props;
  const style = useStyle(styles);
  const isRightToLeft = useRightToLeft();
  const [isCompleted, setCompleted] = useState(false);
  const [attempts, setAttempts] = useState(0);
  const isInForm = use(FormFields) !== undefined;
  // In a form, Enter moves the focus to the next field, which triggers `onBlur`.
  const focusesNextField = isInForm && !input.onSubmitEditing;
  const finish: FormFieldProps['onSubmitEditing'] = (event) => {
    setCompleted(true);
    setAttempts(attempts + 1);
    if (input.onSubmitEditing) input.onSubmitEditing(event);
    else pressPrimaryAction();
  };
  const visibleProblem = isCompleted && input.value ? problem : undefined;
  const errorText = error ?? visibleProblem;
  const textBelow = errorText ?? hint;
  const textBelowId = useId();
  return (
    <View style={style.cell}>
      <View style={[style.line, isRightToLeft && style.reversedLine]}>
        {before}
        <CustomInput
          autoCorrect={false}
          autoCapitalize="none"
          submitBehavior="submit"
          // Browsers support only the older property.
          blurOnSubmit={false}
          {...input}
          aria-invalid={errorText !== undefined}
          {...describedByError(textBelowId, errorText)}
          onTextChanged={onChange}
          onBlur={(event) => {
            setCompleted(true);
            input.onBlur?.(event);
          }}
          onSubmitEditing={focusesNextField ? undefined : finish}
          style={style.input}
        >
          {button}
        </CustomInput>
      </View>
      {textBelow !== undefined && (
        <ErrorText
          // A new key makes screen readers repeat the error after each attempt.
          key={attempts}
          id={textBelowId}
          isError={errorText !== undefined}
          style={[style.below, errorText !== undefined && style.wrong]}
        >
          {textBelow}
        </ErrorText>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 8 },
  line: { flexDirection: 'row', gap: 8 },
  reversedLine: { flexDirection: 'row-reverse' },
  input: { flex: 1, minWidth: 0 },
  below: { ...font.label, color: t.secondary },
  wrong: { color: t.error },
}));
