import { getReferralCode } from '@/account/referral/pendingReferralCode';
import { bindInviter } from '@/account/screens/sign/bindInviter';
import { finalizeSignIn } from '@/account/screens/sign/finalizeSignIn';
import { sessionDependencies } from '@/account/screens/sign/sessionDependencies';
import { type SignInContext, useSignInContext } from '@/account/screens/sign/useSignInContext';
import { withCodePage } from '@/account/screens/verify/session/codePage';
import type { AccountInfo } from '@/account/state/accountInfo';
import type { ThirdAccountType } from '@/account/verification/vocabulary/ThirdAccountType';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { askAboutAppleEmail } from './ApplePrivateEmail';
import { linkableAccounts, startLinking } from './linking/linkingAttempt';
import { requestProviderCredential } from './requestProviderCredential';
import { showThirdAccountError } from './thirdAccountError';
import { type ExternalAccount, ThirdAccountSession } from './ThirdAccountSession';

/** Sends the credential to the account service. Resolves to false if the user cancels. */
const runSession = (account: ExternalAccount, isSignUp: boolean) =>
  new Promise<boolean>((resolve, reject) => {
    const session = new ThirdAccountSession(
      withCodePage(
        {
          ...sessionDependencies(),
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

/**
 * Signs in or up, from the provider's page to the result. Shows errors itself. `onSuccess` isn't called if the user has to link
 * the external account to an existing one first.
 */
export const signWithExternalAccount = async (
  type: ThirdAccountType,
  isSignUp: boolean,
  context: SignInContext,
  onSuccess?: (account: AccountInfo) => void,
) => {
  let account: ExternalAccount | undefined;
  try {
    // Explains first why to share the email address in Apple's dialog.
    if (isSignUp && type === 'apple' && !(await askAboutAppleEmail(context))) return;
    const credential = await requestProviderCredential(type);
    if (!credential) return;
    account = { type, credential };
    if (!(await runSession(account, isSignUp))) return;
    await finalizeSignIn(type, context, {
      isSignUp,
      onSuccess: (signedInAccount) => {
        // Users with a password enter the inviter's code together with it.
        if (isSignUp) getReferralCode().subscribe((code) => code && bindInviter(code, context.st));
        onSuccess?.(signedInAccount);
      },
    });
  } catch (failure) {
    // The user may already have an account with the same address. It can then be linked.
    const accounts = linkableAccounts(failure);
    if (account && accounts.length)
      startLinking({ ...account, accounts, signSuccessCallback: context.signSuccessCallback });
    else showThirdAccountError(failure, { ...context, isSignUp });
  }
};

/** Signs in or up with an external account. The promise always resolves, also after errors. */
export const useThirdSign = (isSignUp: boolean) => {
  const context = useSignInContext();
  return (type: ThirdAccountType, onSuccess?: (account: AccountInfo) => void) =>
    signWithExternalAccount(type, isSignUp, context, onSuccess);
};
