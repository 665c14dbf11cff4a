import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';
import { parseErrorTips } from '@/account/errors/parseErrorTips';

/** Tells why a key of the account has not been changed. */
export const tellFailure = (failure: unknown) => toast(parseErrorTips($st, failure), 4000);
