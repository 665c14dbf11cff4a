import { Platform } from 'react-native';

interface Explained {
  'aria-describedby'?: string;
  accessibilityHint?: string;
}

/** Connects a field with its error text, so that screen readers repeat the error when the field is focused. */
export const describedByError = (id: string, error: string | undefined): Explained => {
  if (error === undefined) return {};
  return Platform.OS === 'web' ? { 'aria-describedby': id } : { accessibilityHint: error };
};
