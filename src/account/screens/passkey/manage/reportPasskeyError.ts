import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { $st } from '@/base/texts/translate';
import { toast } from '@/component/toast/toast';

/** Shows why a passkey or biometric key couldn't be added, changed or removed. */
export const reportPasskeyError = (failure: unknown) => toast(parseErrorTips($st, failure), 4000);
