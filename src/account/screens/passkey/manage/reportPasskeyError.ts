import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** Tells why a key of the account has not been changed. */
export const reportPasskeyError = (failure: unknown) => toast(parseErrorTips($st, failure), 4000);
