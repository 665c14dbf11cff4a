import { useState } from 'react';
import { CheckBox } from './CheckBox';

interface Props {
  label: string;
  onChange: (isChecked: boolean) => void;
}

/** A checkbox that manages its own state. */
export const UncontrolledCheckbox = ({ label, onChange }: Props) => {
  const [isChecked, setChecked] = useState(false);
  const check = (next: boolean) => {
    setChecked(next);
    onChange(next);
  };
  return <CheckBox checked={isChecked} label={label} onPress={check} />;
};
