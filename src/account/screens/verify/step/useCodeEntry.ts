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
    const clearedCodes = Object.fromEntries(rejection.fieldsToClear.map((field) => [field, undefined]));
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
    /** Asks the user for a code that is missing or incomplete. */
    askForCode: (field: CodeField) => {
      const hasOtherCode = Object.values(codes).some(Boolean);
      const wasFocused = fieldToFocus?.field === field;
      // The user has entered another code, and continues with this one. Some codes are only sent when their field gets the focus,
      // so an error would be too early.
      if (!codes[field] && hasOtherCode && !wasFocused) setFieldToFocus({ field });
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
