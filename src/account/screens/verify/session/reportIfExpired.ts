import { isTimeOutError } from '@/account/errors/accountFailure';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/**
 * If the session has expired, for example after a lost response, informs the user and returns true. The caller then starts a new
 * session with the same input.
 */
export const reportIfExpired = (failure: unknown): boolean => {
  if (!isTimeOutError(failure)) return false;
  toast($st('verify_anew'), 4000);
  return true;
};
