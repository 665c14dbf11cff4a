import type { TextInputChangeEvent } from 'react-native';

/** Does nothing: only browsers move the cursor to the end when the app corrects a field's text. */
export const keepCursor = (_event: TextInputChangeEvent, _normalize: (text: string) => string) => {};
