import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useStr } from '@/base/texts/translate';

/** State of a password field. Pass `field` to `PasswordField`. */
export const usePasswordField = (initialValue = '') => {
  const st = useStr();
  const ref = useRef<TextInput>(null);
  const [value, setValue] = useState(initialValue);
  const [error, setError] = useState<string>();

  const onChange = (text: string) => {
    setValue(text);
    setError(undefined);
  };
  const focus = () => ref.current?.focus();
  const reject = (reason: string) => {
    setError(reason);
    focus();
  };
  /** Returns the password. If it is empty, shows an error. */
  const read = () => {
    if (value) setError(undefined);
    else reject(st('sign_in_password_missing'));
    return value;
  };
  return { field: { ref, value, error, onChange }, focus, reject, read };
};
