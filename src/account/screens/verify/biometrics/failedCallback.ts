import { StackActions } from '@react-navigation/native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';
import { walletActions } from './biometricPayload';

// After a failed check, the user can always repeat it. What else they can do depends on the action:
// - Most actions, such as sign-ins: return to the verification page, which is still open, and verify in another way.
// - On-chain operations: only cancel, which closes the verification page, too.
// - Binding this device's key to the account: only cancel. The failure page has replaced the verification page.

interface Failure {
  action: VerifyCodeAction;
  /** Cancels the verification. */
  cancel: () => void;
  /** Repeats the check. */
  retry: () => void;
  /** Starts a verification by codes instead. Undefined if the verification page has fields for them. */
  verifyAnotherWay?: () => void;
}

const isBindingKey = (action: VerifyCodeAction) => action === VerifyCodeAction.bind_biometric_keys;

const hasOtherMethods = (action: VerifyCodeAction) => !isBindingKey(action) && !walletActions.has(action);

/** The result is called when the user cancels on the failure page, which then closes itself. */
const cancelFuncOf = ({ action, cancel }: Failure) => {
  // The verification continues on its page. Leaving that page cancels it.
  if (hasOtherMethods(action)) return undefined;
  if (isBindingKey(action)) return cancel;
  return () => {
    cancel();
    // Closes the verification page.
    goBack();
  };
};

const failurePageOf = (failure: Failure) => {
  const { action, retry, verifyAnotherWay } = failure;
  const cancelFunc = cancelFuncOf(failure);
  // Some devices protect their key only by the passcode. The page for it can't start a verification by codes (`verifyAnotherWay`).
  if (!hasOtherMethods(action) && BiometryUtils.isDeviceInPasscodeList())
    return {
      name: 'PasscodeAuthFail' as const,
      params: { targetAction: action, cancelFunc, passcodeAuthFunc: retry },
    };
  return {
    name: 'BiometricsAuthFail' as const,
    params: {
      targetAction: action,
      cancelFunc,
      isBindBiometricsAuth: isBindingKey(action),
      biometricsAuthFunc: retry,
      verifyAnotherWay,
    },
  };
};

/** Opens the page for a failed biometric check. */
const openFailurePage = (failure: Failure) => {
  const { name, params } = failurePageOf(failure);
  if (!isBindingKey(failure.action)) {
    navigate(name, params);
    return;
  }
  // After another failure, the page is still open.
  if (navigationContainerRef.getCurrentRoute()?.name !== name)
    navigationContainerRef.dispatch(StackActions.replace(name, params));
};
export { openFailurePage as failedCallback };
