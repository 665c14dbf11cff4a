import { $st } from '@/base/texts/translate';
import { containsUnknown } from '@/network/answer/fields';
import { invalidForm } from './invalidForm';

/** A request with a figure that nobody knows is never sent: the form says so before its sheet opens. */
export const refuseUnknown = (request: unknown): void => {
  if (containsUnknown(request)) throw invalidForm($st('error_code_FIGURE_UNKNOWN'));
};
