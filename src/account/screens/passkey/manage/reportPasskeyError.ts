import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** Shows why a change of the account's keys failed. */
export const reportPasskeyError = (failure: unknown) => toast(parseErrorTips($st, failure), 4000);
