import { plainDigits } from '@/component/form/plainDigits';

const codeLength = 6;

/**
 * The code in what was typed or pasted: "Your code is 123 456." gives "123456". A digit typed after a whole code is left
 * out; any other text of another length stays as it is, so that the user sees that it is no code.
 */
export const readCode = (typed: string, before = ''): string => {
  const text = plainDigits(typed);
  const [, start, end] = /(?<!\d)(\d{3})[\s-]?(\d{3})(?!\d)/.exec(text) ?? [];
  if (start && end) return start + end;
  const digits = text.replace(/\D/g, '');
  return before.length === codeLength && digits.startsWith(before) ? before : digits;
};
