import { $st } from '@/base/texts/translate';
import { containsUnknown } from '@/network/answer/fields';
import { invalidForm } from './invalidForm';

/** Throws if a request contains an unknown number. */
export const rejectUnknownValues = (request: unknown): void => {
  if (containsUnknown(request)) throw invalidForm($st('error_code_FIGURE_UNKNOWN'));
};
