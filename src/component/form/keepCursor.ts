import type { TextInputChangeEvent } from 'react-native';

/** Phones keep the cursor where it is when the text of a field changes. */
export const keepCursor = (_event: TextInputChangeEvent, _read: (text: string) => string) => {};
