import { StackActions } from '@react-navigation/native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { goBack, navigate, navigationContainerRef } from '@/base/route/navigation';
import { walletActions } from './biometricPayload';

interface Failure {
  action: VerifyCodeAction;
  cancel: () => void;
  /** Repeats the check. */
  retry: () => void;
  verifyAnotherWay?: () => void;
}

/** Opens the page for a failed biometric check. While binding a key, it replaces the current page. */
export const failedCallback = ({ action, cancel, retry, verifyAnotherWay }: Failure) => {
  const isBinding = action === VerifyCodeAction.bind_biometric_keys;
  const isWallet = walletActions.has(action);
  const cancelAndCloseVerification = () => {
    cancel();
    goBack();
  };
  // After `cancelFunc`, the page for a failed check closes itself. The verification page below it must be closed, too. While
  // binding, there is none, as it was replaced.
  const cancelFunc = isBinding ? cancel : cancelAndCloseVerification;
  // Some devices protect the key only by their passcode. There, binding a key and confirming operations of the on-chain wallet show
  // the page for the passcode. All other actions show the one for biometrics on every device.
  const usesPasscodePage = (isBinding || isWallet) && BiometryUtils.isDeviceInPasscodeList();
  const passcodeParams = { targetAction: action, cancelFunc, passcodeAuthFunc: retry };
  const biometricsParams = {
    targetAction: action,
    // Without this function, the user returns to the other verification methods.
    cancelFunc: isBinding || isWallet ? cancelFunc : undefined,
    isBindBiometricsAuth: isBinding,
    biometricsAuthFunc: retry,
    verifyAnotherWay,
  };
  if (!isBinding) {
    if (usesPasscodePage) navigate('PasscodeAuthFail', passcodeParams);
    else navigate('BiometricsAuthFail', biometricsParams);
    return;
  }
  const name = usesPasscodePage ? 'PasscodeAuthFail' : 'BiometricsAuthFail';
  // After another failure, the page is still open.
  if (navigationContainerRef.getCurrentRoute()?.name !== name)
    navigationContainerRef.dispatch(
      StackActions.replace(name, usesPasscodePage ? passcodeParams : biometricsParams),
    );
};
