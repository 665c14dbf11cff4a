import { useState } from 'react';
import { $st } from '@/base/texts/translate';
import type { CodeField, EnteredCodes } from './codeAnswer';
import type { Refusal } from './refusal';
import { keepSent, type ShownStep } from './shownStep';

/** What the user has typed, and what is wrong with it. A field that is changed is no longer wrong. */
export const useCodeEntry = (step: ShownStep, refusal?: Refusal) => {
  const [codes, setCodes] = useState<EnteredCodes>(() => {
    if (!refusal) return {};
    const emptied = Object.fromEntries(refusal.doubted.map((field) => [field, undefined]));
    return { ...step.sent.codes, ...emptied };
  });
  const [errors, setErrors] = useState(refusal?.errors ?? {});
  return {
    codes,
    errors,
    markWrong: (field: CodeField, text = $st('invalid_verification_code_toast')) =>
      setErrors({ [field]: text }),
    /** The properties of a field's view. */
    entryOf: (field: CodeField) => ({
      value: codes[field] ?? '',
      error: errors[field],
      onChange: (code: string) => {
        const next = { ...codes, [field]: code };
        setCodes(next);
        keepSent(step, { codes: next });
        setErrors((before) => ({ ...before, [field]: undefined }));
      },
    }),
  };
};
