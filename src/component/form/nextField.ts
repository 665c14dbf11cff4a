import { createContext, type RefObject } from 'react';
import type { TextInput } from 'react-native';
import { pressPrimaryAction } from '@/platform/page/primaryAction';
import { isKeypad } from './number/keypad';

/** The fields of a form, for moving the focus with Enter. */
export const FormFields = createContext<Set<RefObject<TextInput | null>> | undefined>(undefined);

const topOf = (field: TextInput) =>
  new Promise<number>((resolve) => field.measure((_x, _y, _width, _height, _left, top) => resolve(top)));

/**
 * Focuses the next field of the form by its position. After the last one, closes the keyboard on phones, and presses the primary
 * button on computers.
 */
export async function goToNextField(fields: Iterable<RefObject<TextInput | null>>, from: TextInput) {
  const mountedFields = [...fields].flatMap(({ current }) => current ?? []);
  const tops = await Promise.all(mountedFields.map(topOf));
  const sortedFields = mountedFields
    .map((field, index) => ({ field, top: tops[index] ?? 0 }))
    .toSorted((first, second) => first.top - second.top);
  const next = sortedFields[sortedFields.findIndex(({ field }) => field === from) + 1];
  if (next) next.field.focus();
  else if (isKeypad()) from.blur();
  else pressPrimaryAction();
}
