import { useState } from 'react';
import { $st } from '@/base/texts/translate';
import type { CodeField, EnteredCodes } from './codeAnswer';
import type { Refusal } from './refusal';
import { keepSent, type ShownStep } from './shownStep';

/** The entered codes with their errors. Typing in a field removes its error. */
export const useCodeEntry = (step: ShownStep, refusal?: Refusal) => {
  const [codes, setCodes] = useState<EnteredCodes>(() => {
    if (!refusal) return {};
    const emptied = Object.fromEntries(refusal.doubted.map((field) => [field, undefined]));
    return { ...step.sent.codes, ...emptied };
  });
  const [errors, setErrors] = useState(refusal?.errors ?? {});
  const [focused, setFocused] = useState<{ field: CodeField }>();
  const markWrong = (field: CodeField, text = $st('invalid_verification_code_toast')) =>
    setErrors({ [field]: text });
  return {
    codes,
    errors,
    markWrong,
    /** Shows an error, or moves the focus to `field` if it is still empty and Enter was pressed in another one. */
    rejectCode: (field: CodeField, enteredIn?: CodeField) => {
      if (enteredIn && enteredIn !== field && !codes[field]) setFocused({ field });
      else markWrong(field);
    },
    /** The properties of a field's view. */
    entryOf: (field: CodeField) => ({
      value: codes[field] ?? '',
      error: errors[field],
      focusRequest: focused?.field === field ? focused : undefined,
      onChange: (code: string) => {
        const next = { ...codes, [field]: code };
        setCodes(next);
        keepSent(step, { codes: next });
        setErrors((before) => ({ ...before, [field]: undefined }));
      },
    }),
  };
};
