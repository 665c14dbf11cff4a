import { $st } from '@/base/texts/translate';
import { invalidForm } from './invalidForm';

const isUnknown = (value: unknown): boolean =>
  typeof value === 'object' && value !== null
    ? Object.values(value).some(isUnknown)
    : value === 'NaN' || Number.isNaN(value);

/** Nothing moves money by a figure that nobody knows: a request with one isn't sent. */
export const refuseUnknown = (request: unknown): void => {
  if (isUnknown(request)) throw invalidForm($st('bot_error_unknown'));
};
