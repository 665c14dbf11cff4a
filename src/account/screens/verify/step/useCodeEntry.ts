import { useState } from 'react';
import { $st } from '@/base/texts/translate';
import type { CodeField, EnteredCodes } from './codeAnswer';
import type { Refusal } from './refusal';
import { type DisplayedStep, saveSendState } from './shownStep';

/** Entered codes and their errors. Typing in a field clears its error. */
export const useCodeEntry = (step: DisplayedStep, refusal?: Refusal) => {
  const [codes, setCodes] = useState<EnteredCodes>(() => {
    if (!refusal) return {};
    const clearedCodes = Object.fromEntries(refusal.doubted.map((field) => [field, undefined]));
    return { ...step.sent.codes, ...clearedCodes };
  });
  const [errors, setErrors] = useState(refusal?.errors ?? {});
  const [focused, setFocused] = useState<{ field: CodeField }>();
  const markWrong = (field: CodeField, text = $st('invalid_verification_code_toast')) =>
    setErrors({ [field]: text });
  return {
    codes,
    errors,
    markWrong,
    /** If Enter was pressed in another field and `field` is still empty, focuses it. Otherwise shows an error. */
    rejectCode: (field: CodeField, enteredIn?: CodeField) => {
      if (enteredIn && enteredIn !== field && !codes[field]) setFocused({ field });
      else markWrong(field);
    },
    /** Props of a code field. */
    entryOf: (field: CodeField) => ({
      value: codes[field] ?? '',
      error: errors[field],
      focusRequest: focused?.field === field ? focused : undefined,
      onChange: (code: string) => {
        const next = { ...codes, [field]: code };
        setCodes(next);
        saveSendState(step, { codes: next });
        setErrors((before) => ({ ...before, [field]: undefined }));
      },
    }),
  };
};
