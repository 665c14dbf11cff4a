import { useState } from 'react';
import { FormField, type FormFieldProps } from './FormField';

interface Props extends Omit<FormFieldProps, 'onChange' | 'error'> {
  onTextChanged: (text: string) => void;
  /** What is wrong with the text; told once the user has left the field. */
  problem?: string;
}

/** A field that lets the user finish before it says what is wrong. */
export const TextField = ({ problem, onTextChanged, onBlur, ...field }: Props) => {
  const [isLeft, setLeft] = useState(false);
  return (
    <FormField
      {...field}
      onChange={onTextChanged}
      error={isLeft && field.value ? problem : undefined}
      onBlur={(event) => {
        setLeft(true);
        onBlur?.(event);
      }}
    />
  );
};
