import type { ErrorRecord } from '@/network/request/ErrorRecord';
import { findText } from '../texts/translate';

/** Words an error for the user, by its code: the texts are the messages "error_code_…" of the current language. */
export const ErrorManager = {
  localizeError: (error: ErrorRecord): ErrorRecord => {
    const message = findText(`error_code_${error.code}`);
    return message === undefined ? error : { ...error, message };
  },
};
