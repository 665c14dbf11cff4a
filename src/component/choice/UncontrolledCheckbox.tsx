/*
 * Wraps the controlled CheckBox and keeps its checked state, while still reporting each change to
 * the caller.
 */
import { useState } from 'react';
import { CheckBox } from './CheckBox';

interface Props {
  label: string;
  isInitiallyChecked?: boolean;
  onChange: (isChecked: boolean) => void;
}

/** A checkbox that manages its own state. */
export const UncontrolledCheckbox = ({ label, isInitiallyChecked = false, onChange }: Props) => {
  // The initial value counts only on the first render; later changes of the prop are ignored.
  const [isChecked, setChecked] = useState(isInitiallyChecked);
  const check = (next: boolean) => {
    setChecked(next);
    onChange(next);
  };
  return <CheckBox checked={isChecked} label={label} onPress={check} />;
};
