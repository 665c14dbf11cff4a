import { defaultIfEmpty, switchMap } from 'rxjs';
import { AccountService } from '@/account/client/AccountService';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { VerifyCodeAction } from '@/account/verification/vocabulary/VerifyCodeAction';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { AlertOb } from '@/component/alert/AlertOb';
import { showExplanation } from '@/component/alert/showExplanation';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { BASIC } from '@/network/request/riskData';
import { Constants } from '@/platform/build/constants';

/** Parts of error messages of the device's key storage. */
const invalidatedKeyErrors = [
  'Key permanently invalidated',
  'User changed or deleted their auth credentials',
  'Supplied key (null) is not a RSAPrivateKey instance',
];

/** Whether the device has deleted the key because biometrics or the passcode have changed. */
export const isKeyInvalidated = (message: string): boolean =>
  invalidatedKeyErrors.some((errorText) => message.includes(errorText));

/**
 * Deletes the key on the device, and then on the server. Errors of the server are ignored, as binding a new key replaces the old
 * one. `txnId`: id of the verification in which the key failed.
 */
export const deleteDeviceKey = async (txnId = '') => {
  const { keysDeleted } = await BiometryUtils.getBiometrics().deleteKeys();
  if (!keysDeleted) return;
  getTradeDependencyInstance()
    .calcEnvData(BASIC)
    .pipe(
      switchMap((bzdata) =>
        AccountService.unbindBiometrics({ bio_device_id: Constants.deviceId, txn_id: txnId, bzdata }),
      ),
    )
    .subscribe({ next: () => AccountManager.shared.refreshAccountInfo(), error: () => {} });
};

interface KeyChange {
  action: VerifyCodeAction;
  /** Display name of the biometric feature. */
  feature: string;
  /** Cancels the verification. Not called for a sign-in, which may continue with another method: `onDecline` decides that. */
  cancel: () => void;
  /** The user doesn't want to bind a new key, or has closed the notice during a sign-in. */
  onDecline: () => void;
}

/** Explains that the device's biometrics have changed, and offers to bind a new key. */
export const explainKeyChange = ({ action, feature, cancel, onDecline }: KeyChange) => {
  if (action === VerifyCodeAction.login) {
    const title = $st('biometrics_login_auth_change_title', { feature });
    const content = $st('biometrics_login_auth_change_desc', { feature });
    showExplanation({ title, content }, onDecline);
    return;
  }
  const usesPasscode = BiometryUtils.isDeviceInPasscodeList();
  AlertOb({
    title: usesPasscode
      ? $st('passcode_auth_change_title')
      : $st('biometrics_auth_change_title', { feature }),
    content: usesPasscode
      ? $st('passcode_auth_change_desc')
      : $st('biometrics_auth_change_desc', { feature }),
    okText: $st('biometrics_auth_goto_setting'),
  })
    // If another dialog replaces this one, it completes without an answer.
    .pipe(defaultIfEmpty(false))
    .subscribe((isConfirmed) => {
      cancel();
      if (isConfirmed) navigate('BiometricsAuth');
      else onDecline();
    });
};
