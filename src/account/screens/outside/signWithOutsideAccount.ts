/*
 * Leads from the provider's proof to a signed-in account: the proof goes to a session, and once
 * that succeeds, enterAccount finishes the work. Leaving at any stage ends the attempt silently.
 * Failures from all stages meet in one place, where a refusal that names existing accounts turns
 * into an offer to link, and anything else is shown as an error.
 */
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

/** Sends the credential to the account service. Resolves to false if the user cancels. */
const runSession = (account: OutsideAccount, isSignUp: boolean) =>
  new Promise<boolean>((resolve, reject) => {
    // The session reports through callbacks, which become one promise here. The code page and the
    // session are both told whether this is a sign-up, and the two must agree.
    const session = new ThirdAccountSession(
      withCodePage(
        {
          ...sessionLoans(),
          onSuccess: () => resolve(true),
          onError: reject,
          // Cancelling resolves, because a rejection would be shown to the user as an error.
          onCancel: () => resolve(false),
        },
        { action: isSignUp ? VerifyCodeAction.register : VerifyCodeAction.login },
      ),
      isSignUp ? 'thirdRegister' : 'thirdAuth',
    );
    session.start(account);
  });

/** Signs in or up, from the provider's page to the result. Shows errors itself. */
export const signWithOutsideAccount = async (
  type: ThirdAccountType,
  isSignUp: boolean,
  tools: SignTools,
  onSuccess?: (account: AccountInfo) => void,
) => {
  // Declared outside the try block so that the catch block can see whether a proof was obtained.
  let account: OutsideAccount | undefined;
  try {
    // The order of the conditions matters: the question is put only for a sign-up with Apple, and
    // a no ends the attempt before the provider is contacted.
    if (isSignUp && type === 'apple' && !(await askAboutAppleEmail(tools))) return;
    const proof = await requestProof(type);
    if (!proof) return;
    account = { type, proof };
    if (await runSession(account, isSignUp)) await enterAccount(type, tools, { isSignUp, onSuccess });
  } catch (failure) {
    const accounts = linkableAccounts(failure);
    // Linking needs both a proof and an account to join. A failure while the proof was being
    // requested has no `account` yet and is only reported, as is a refusal with an empty list.
    if (account && accounts.length)
      askToLink({ ...account, accounts, signSuccessCallback: tools.signSuccessCallback });
    else tellThirdFailure(failure, isSignUp, tools);
  }
};

/** Signs in or up with an external account. The promise always resolves, also after errors. */
export const useThirdSign = (isSignUp: boolean) => {
  const tools = useSignTools();
  return (type: ThirdAccountType, onSuccess?: (account: AccountInfo) => void) =>
    signWithOutsideAccount(type, isSignUp, tools, onSuccess);
};
