import { useState } from 'react';
import { isLostRequest } from '@/account/protocol/retryableFailures';
import { $st } from '@/base/texts/translate';
import type { CodeField } from './codeAnswer';
import type { CodeErrors } from './refusal';
import { keepSent, type ShownStep } from './shownStep';

/** What the user has typed, and what is wrong with it. A field that is changed is no longer wrong. */
export const useCodeEntry = (step: ShownStep, refused: CodeErrors = {}) => {
  // A code whose request was lost can still be right.
  const [codes, setCodes] = useState(isLostRequest(step.request.verify_failed) ? step.sent.codes : {});
  const [errors, setErrors] = useState(refused);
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
