// Spare: not used by any page at present.

import { memo, useState } from 'react';
import { $st, useStr } from '@/base/texts/translate';
import { CustomInput, type CustomInputProps } from '@/component/form/CustomInput';

export interface ValidationResult {
  isError: boolean;
  errMsg?: string;
}

/**
 * `onChange` is redefined to report the validation result with the text. `onTextChanged` is left
 * out because this component needs it for itself.
 */
interface Props extends Omit<CustomInputProps, 'onChange' | 'onTextChanged'> {
  onChange: (text: string, result: ValidationResult) => void;
  invalidChars?: string[];
  validator?: (text: string) => ValidationResult;
}

const validate = (text: string, { invalidChars, validator }: Props): ValidationResult => {
  // Entries may be longer than one character. Empty ones are skipped, because every text includes
  // the empty string.
  const foundChars = invalidChars?.filter((entry) => entry && text.includes(entry)) ?? [];
  // A forbidden entry decides the result alone, and the `validator` isn't called.
  if (foundChars.length)
    return { isError: true, errMsg: $st('input.err.invalid.chars', { chars: foundChars.join(',') }) };
  return validator?.(text) ?? { isError: false };
};

/** A text field that validates its input and shows errors in its label, which is "Bot name" by default. */
export const ValidateInput = memo((props: Props) => {
  // Both validation props are only named here to keep them out of `input`, which goes to
  // `CustomInput`.
  const { onChange, invalidChars: _chars, validator: _validator, label, ...input } = props;
  // Starts without an error, so an initial text isn't judged until the user edits it.
  const [{ isError, errMsg }, setResult] = useState<ValidationResult>({ isError: false });
  const st = useStr();
  return (
    <CustomInput
      {...input}
      aria-invalid={isError}
      rejection={isError ? errMsg : undefined}
      label={label ?? st('input_bot_name')}
      onTextChanged={(text) => {
        const result = validate(text, props);
        setResult(result);
        onChange(text, result);
      }}
    />
  );
});
