import { useState } from 'react';
import type { TextInputProps } from 'react-native';

type Events = Pick<TextInputProps, 'onFocus' | 'onBlur'>;

/** Whether something is being typed into a field. The field takes the handlers, which pass the news on. */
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
