import { isTimeOutError } from '@/account/errors/accountFailure';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/**
 * Tells the user why another code is asked for, and whether that is so: the conversation was over before their last
 * answer counted, as after a lost reply. The form's fields are known still, and an attempt begins anew with them.
 */
export const tellIfOver = (failure: unknown): boolean => {
  if (!isTimeOutError(failure)) return false;
  toast($st('verify_anew'), 4000);
  return true;
};
