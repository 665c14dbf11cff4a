import type { TextInputChangeEvent } from 'react-native';

/** React throws the cursor to the end of a field whose text it corrects: here the field corrects it first. */
export const keepCursor = ({ target }: TextInputChangeEvent, read: (text: string) => string) => {
  const field: unknown = target;
  if (!(field instanceof HTMLInputElement)) return;
  const { value, selectionStart } = field;
  const text = read(value);
  if (text === value) return;
  const cursor = read(value.slice(0, selectionStart ?? value.length)).length;
  field.value = text;
  field.setSelectionRange(cursor, cursor);
};
