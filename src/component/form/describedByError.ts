import { Platform } from 'react-native';

interface Explained {
  'aria-describedby'?: string;
  accessibilityHint?: string;
}

/** Ties a field to the text with this id that says what is wrong with it: who comes back to the field hears it again. */
export const describedByError = (id: string, error: string | undefined): Explained => {
  if (error === undefined) return {};
  return Platform.OS === 'web' ? { 'aria-describedby': id } : { accessibilityHint: error };
};
