import { type ReactNode, use, useId, useState } from 'react';
import { View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ErrorText } from '@/component/text/ErrorText';
import { goOn } from '@/platform/page/wayOn';
import { CustomInput, type CustomInputProps } from './CustomInput';
import { describedByError } from './describedByError';
import { FormFields } from './nextField';

export interface FormFieldProps extends Omit<
  CustomInputProps,
  'style' | 'children' | 'onChange' | 'onTextChanged' | 'refusal' | 'aria-invalid'
> {
  label: string;
  value: string;
  onChange: (text: string) => void;
  /** What is wrong with the text. */
  error?: string;
  /** What is wrong with the text. Shown once the user has left the field or pressed Enter. */
  problem?: string;
  /** Stands below the field while nothing is wrong. */
  hint?: string;
  /** Stands at the field's end. */
  button?: ReactNode;
  /** Stands before the field, in the same line. */
  before?: ReactNode;
}

/** The text field of forms, with its error below. It keeps the focus until its text is accepted. */
export const FormField = (props: FormFieldProps) => {
  const { onChange, error, problem, hint, button, before, ...input } = props;
  const style = useStyle(styles);
  const [isDone, setDone] = useState(false);
  const [tries, setTries] = useState(0);
  const isInForm = use(FormFields) !== undefined;
  // In a form, Enter moves the focus to the next field, and `onBlur` does the rest.
  const leadsOn = isInForm && !input.onSubmitEditing;
  const finish: FormFieldProps['onSubmitEditing'] = (event) => {
    setDone(true);
    setTries(tries + 1);
    if (input.onSubmitEditing) input.onSubmitEditing(event);
    else goOn();
  };
  const wrong = error ?? (isDone && input.value ? problem : undefined);
  const below = wrong ?? hint;
  const belowId = useId();
  return (
    <View style={style.cell}>
      <View style={style.line}>
        {before}
        <CustomInput
          autoCorrect={false}
          autoCapitalize="none"
          submitBehavior="submit"
          // The web version only knows the older name.
          blurOnSubmit={false}
          {...input}
          aria-invalid={wrong !== undefined}
          {...describedByError(belowId, wrong)}
          onTextChanged={onChange}
          onBlur={(event) => {
            setDone(true);
            input.onBlur?.(event);
          }}
          onSubmitEditing={leadsOn ? undefined : finish}
          style={style.input}
        >
          {button}
        </CustomInput>
      </View>
      {below !== undefined && (
        <ErrorText
          // A new key makes screen readers repeat the error after each attempt.
          key={tries}
          id={belowId}
          isWrong={wrong !== undefined}
          style={[style.below, wrong !== undefined && style.wrong]}
        >
          {below}
        </ErrorText>
      )}
    </View>
  );
};

const styles = createStyles((t) => ({
  cell: { gap: 8 },
  line: { flexDirection: 'row', gap: 8 },
  input: { flex: 1, minWidth: 0 },
  below: { ...font.label, color: t.secondary },
  wrong: { color: t.error },
}));
