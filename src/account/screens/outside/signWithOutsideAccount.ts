import { enterAccount } from '@/account/screens/sign/enterAccount';
import { sessionLoans } from '@/account/screens/sign/sessionLoans';
import { type SignTools, useSignTools } from '@/account/screens/sign/useSignTools';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { askAboutAppleEmail } from './ApplePrivateEmail';
import { askToLink, linkableAccounts } from './linking/linkingAttempt';
import { requestProof } from './requestProof';
import { type OutsideAccount, ThirdAccountSession } from './ThirdAccountSession';
import { tellThirdFailure } from './thirdFailure';

/** Asks the account service to let the user in, and tells whether it has: the user can give up on the way. */
const askService = (account: OutsideAccount, isSignUp: boolean) =>
  new Promise<boolean>((resolve, reject) => {
    const session = new ThirdAccountSession(
      withCodePage(
        {
          ...sessionLoans(),
          onSuccess: () => resolve(true),
          onError: reject,
          onCancel: () => resolve(false),
        },
        { action: isSignUp ? VerifyCodeAction.register : VerifyCodeAction.login },
      ),
      isSignUp ? 'thirdRegister' : 'thirdAuth',
    );
    session.start(account);
  });

/** One attempt, from the provider's page to the end. Whatever goes wrong is told here. */
export const signWithOutsideAccount = async (
  type: ThirdAccountType,
  isSignUp: boolean,
  tools: SignTools,
  onSuccess?: (account: AccountInfo) => void,
) => {
  let account: OutsideAccount | undefined;
  try {
    if (isSignUp && type === 'apple' && !(await askAboutAppleEmail(tools))) return;
    const proof = await requestProof(type);
    if (!proof) return;
    account = { type, proof };
    if (await askService(account, isSignUp)) await enterAccount(type, tools, { isSignUp, onSuccess });
  } catch (failure) {
    const accounts = linkableAccounts(failure);
    if (account && accounts.length)
      askToLink({ ...account, accounts, signSuccessCallback: tools.signSuccessCallback });
    else tellThirdFailure(failure, isSignUp, tools);
  }
};

/** Signs in, or up, with an outside account. The promise settles when the attempt has ended, however it went. */
export const useThirdSign = (isSignUp: boolean) => {
  const tools = useSignTools();
  return (type: ThirdAccountType, onSuccess?: (account: AccountInfo) => void) =>
    signWithOutsideAccount(type, isSignUp, tools, onSuccess);
};
