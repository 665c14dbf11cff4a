import type { TextInputChangeEvent } from 'react-native';

/** Phones keep the cursor position when a field's text changes. */
export const keepCursor = (_event: TextInputChangeEvent, _read: (text: string) => string) => {};
