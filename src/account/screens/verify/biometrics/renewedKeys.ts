import { defaultIfEmpty, switchMap } from 'rxjs';
import { navigate } from '@/base/route/navigation';
import { $st } from '@/base/texts/translate';
import { themeSlice } from '@/base/theme/themeSlice';
import { CommonAlertSheet } from '@/component/alert/commonAlert';
import { appSheet } from '@/component/sheet/appSheet';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { BASIC } from '@/network/request/riskData';
import { Constants } from '@/platform/constants';
import { AccountService } from '../../../client/AccountService';
import { BiometryUtils } from '../../../deviceKeys/BiometryUtils';
import { AccountManager } from '../../../manager/AccountManager';
import { VerifyCodeAction } from '../../../verification/vocabulary/VerifyCodeAction';

const signs = [
  'Key permanently invalidated',
  'User changed or deleted their auth credentials',
  'Supplied key (null) is not a RSAPrivateKey instance',
];

/** Whether the phone has thrown its key away because a face, a finger or the passcode has changed. */
export const isKeyInvalidated = (message: string): boolean => signs.some((sign) => message.includes(sign));

/** Forgets the key on the phone and on the server; where that fails, the next binding does it. */
export const forgetKey = async (txnId = '') => {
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

interface Change {
  action: VerifyCodeAction;
  /** The phone's biometrics in words. */
  feature: string;
  cancel: () => void;
  /** The user does not want to bind the key anew. */
  onDecline: () => void;
}

const show = (title: string, text: string, confirm: string, cancelTitle?: string) =>
  CommonAlertSheet(
    appSheet,
    title,
    text,
    $st,
    themeSlice.read(),
    cancelTitle,
    confirm,
    ['50%'],
    cancelTitle === undefined,
  );

/** Tells that the phone's biometrics have changed, and leads to binding them anew. */
export const tellKeyChange = ({ action, feature, cancel, onDecline }: Change) => {
  if (action === VerifyCodeAction.login) {
    const title = $st('biometrics_login_auth_change_title', { feature });
    const text = $st('biometrics_login_auth_change_desc', { feature });
    show(title, text, $st('miner_dialog_dismiss')).subscribe({ complete: onDecline });
    return;
  }
  const isPasscode = BiometryUtils.isDeviceInPasscodeList();
  show(
    isPasscode ? $st('passcode_auth_change_title') : $st('biometrics_auth_change_title', { feature }),
    isPasscode ? $st('passcode_auth_change_desc') : $st('biometrics_auth_change_desc', { feature }),
    $st('biometrics_auth_goto_setting'),
    $st('trade_cancel'),
  )
    // One that is pulled down has no answer.
    .pipe(defaultIfEmpty('0'))
    .subscribe((answer) => {
      cancel();
      if (answer === '1') navigate('BiometricsAuth');
      else onDecline();
    });
};
