import { useState } from 'react';
import { $st } from '@/base/texts/translate';
import type { CodeField, EnteredCodes } from './codeAnswer';
import type { CodeErrors } from './refusal';

/** What the user has typed, and what is wrong with it. A field that is changed is no longer wrong. */
export const useCodeEntry = (refused: CodeErrors = {}) => {
  const [codes, setCodes] = useState<EnteredCodes>({});
  const [errors, setErrors] = useState(refused);
  return {
    codes,
    errors,
    markWrong: (field: CodeField) => setErrors({ [field]: $st('invalid_verification_code_toast') }),
    /** The properties of a field's view. */
    entryOf: (field: CodeField) => ({
      value: codes[field] ?? '',
      error: errors[field],
      onChange: (code: string) => {
        setCodes((before) => ({ ...before, [field]: code }));
        setErrors((before) => ({ ...before, [field]: undefined }));
      },
    }),
  };
};
