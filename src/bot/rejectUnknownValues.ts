import { $st } from '@/base/texts/translate';
import { containsUnknown } from '@/network/answer/fields';
import { invalidFormError } from './invalidFormError';

/** Throws if a request contains a number that is `NaN` or infinite, also as a text. */
export const rejectUnknownValues = (request: unknown): void => {
  if (containsUnknown(request)) throw invalidFormError($st('error_code_FIGURE_UNKNOWN'));
};
