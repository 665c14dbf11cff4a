import type { TextInputChangeEvent } from 'react-native';

/** When React corrects a field's text, the cursor moves to the end. Corrects the text first and restores the cursor. */
export const keepCursor = ({ target }: TextInputChangeEvent, normalize: (text: string) => string) => {
  const field: unknown = target;
  if (!(field instanceof HTMLInputElement)) return;
  const { value, selectionStart } = field;
  const text = normalize(value);
  if (text === value) return;
  const cursor = normalize(value.slice(0, selectionStart ?? value.length)).length;
  field.value = text;
  field.setSelectionRange(cursor, cursor);
};
