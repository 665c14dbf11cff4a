import type { AccountInfo } from '../../state/accountInfo';
import type { ThirdAccountType } from '../../verification/vocabulary/ThirdAccountType';
import { useSignTools } from '../sign/useSignTools';
import { signWithOutsideAccount } from './signWithOutsideAccount';

/** Signs in, or up, with an outside account. The promise settles when the attempt has ended, however it went. */
export const useThirdSign = (isSignUp: boolean) => {
  const tools = useSignTools();
  return (type: ThirdAccountType, onSuccess?: (account: AccountInfo) => void) =>
    signWithOutsideAccount(type, isSignUp, tools, onSuccess);
};
