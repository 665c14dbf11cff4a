import { useState } from 'react';
import { $st } from '@/base/texts/translate';
import type { CodeField, EnteredCodes } from './codeAnswer';
import type { CodeRejection } from './codeErrors';
import { type DisplayedStep, saveRetainedState } from './displayedStep';

/** Entered codes and their errors. Typing in a field clears its error. */
export const useCodeEntry = (step: DisplayedStep, rejection?: CodeRejection) => {
  const [codes, setCodes] = useState<EnteredCodes>(() => {
    // Only a rejected answer leaves codes of the previous attempt.
    if (!rejection) return {};
    const clearedCodes = Object.fromEntries(rejection.suspectFields.map((field) => [field, undefined]));
    return { ...step.retainedState.codes, ...clearedCodes };
  });
  const [errors, setErrors] = useState(rejection?.errors ?? {});
  // An object, as each new one focuses the field again.
  const [fieldToFocus, setFieldToFocus] = useState<{ field: CodeField }>();
  const markWrong = (field: CodeField, text = $st('invalid_verification_code_toast')) =>
    setErrors({ [field]: text });
  return {
    codes,
    errors,
    markWrong,
    /**
     * Shows an error at the first field whose code isn't complete. If the user has filled in another field, and this one is still
     * empty, it gets the focus instead the first time: some codes are only sent then.
     */
    rejectCode: (field: CodeField) => {
      const isNext = !codes[field] && Object.values(codes).some(Boolean) && fieldToFocus?.field !== field;
      if (isNext) setFieldToFocus({ field });
      else markWrong(field);
    },
    /** Props of a code field. */
    fieldPropsOf: (field: CodeField) => ({
      value: codes[field] ?? '',
      error: errors[field],
      focusRequest: fieldToFocus?.field === field ? fieldToFocus : undefined,
      onChange: (code: string) => {
        const newCodes = { ...codes, [field]: code };
        setCodes(newCodes);
        // If the answer is rejected, the next attempt starts with these codes.
        saveRetainedState(step, { codes: newCodes });
        setErrors((previous) => ({ ...previous, [field]: undefined }));
      },
    }),
  };
};
