import { useState } from 'react';
import type { TextInputProps } from 'react-native';

type Events = Pick<TextInputProps, 'onFocus' | 'onBlur'>;

/** Returns whether a field is focused, and handlers to pass to the field. They call the given ones too. */
export const useFieldFocus = ({ onFocus, onBlur }: Events = {}): [boolean, Events] => {
  const [isFocused, setFocused] = useState(false);
  const handlers: Events = {
    onFocus: (event) => {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur: (event) => {
      setFocused(false);
      onBlur?.(event);
    },
  };
  return [isFocused, handlers];
};
