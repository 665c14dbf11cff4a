import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { CommonAlertSheet } from '@/component/alert/commonAlert';
import { useAppSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { openAppSettings } from '@/platform/appSettings';
import { BiometryUtils } from '../../deviceKeys/BiometryUtils';
import { useBiometricBound } from '../../deviceKeys/useBiometricBound';
import { usePasscodeEnableStatus } from '../../deviceKeys/usePasscodeEnableStatus';
import { useSupportedBiometry } from '../../deviceKeys/useSupportedBiometry';
import { useAccountInfo } from '../../state/accountHooks';
import { useBioBindData } from '../../state/useBioBindData';
import { useSession } from '../../verification/useSession';
import { otherWay } from '../passkey/manage/keySessionLoans';
import { bindDeviceKey, unbindDeviceKey } from './keySessions';
import { showBiometricsFactorAuthWarning } from './showBiometricsFactorAuthWarning';

/** Whether this phone's key stands for the account, and the way to change that. */
export const useKeyBinding = (onBound: () => void) => {
  const st = useStr();
  const theme = useTheme();
  const sheet = useAppSheet();
  const navigation = useNavigation();
  const run = useSession();
  const [changes, setChanges] = useState(0);
  const [isBusy, setBusy] = useState(false);
  // The user may come back from the phone's settings, or from adding a second factor.
  const trigger = `${useIsFocused()}${changes}`;
  const isByPasscode = BiometryUtils.isDeviceInPasscodeList();
  const { isSupport, canEnable, isLocked, supportType } = useSupportedBiometry(trigger);
  const canUsePasscode = usePasscodeEnableStatus(trigger);
  const isBound = useBiometricBound(true, trigger);
  const offer = useBioBindData(useAccountInfo(), st);
  const feature = BiometryUtils.getTypeName(st, supportType) || st('biometrics_fingerprint');

  const outcome = (beginOtherWay: () => void, onSuccess?: () => void) => ({
    beginOtherWay,
    onEnd: () => setBusy(false),
    onSuccess: () => {
      setChanges((count) => count + 1);
      onSuccess?.();
    },
  });
  const follow = (starting: Promise<{ cancel: () => void }>) => {
    setBusy(true);
    starting.then(run, () => {
      setBusy(false);
      toast(st('biometrics_key_failed', { feature }));
    });
  };
  const bind = (ext?: typeof otherWay) =>
    follow(
      bindDeviceKey(
        outcome(
          () => bind(otherWay),
          () => {
            toast(st('biometrics_bound', { feature }));
            onBound();
          },
        ),
        supportType,
        ext,
      ),
    );
  const unbind = (ext?: typeof otherWay) =>
    follow(
      unbindDeviceKey(
        outcome(() => unbind(otherWay)),
        ext,
      ),
    );

  /** The phone itself must know its user first. */
  const leadToSettings = () => {
    if (isLocked) toast(st('biometrics_locked', { feature }));
    else if (!isByPasscode && !canEnable) toast(st('biometrics_not_supported'));
    else
      CommonAlertSheet(
        sheet,
        st('biometrics_set_up_title', { feature }),
        st('biometrics_set_up_text'),
        st,
        theme,
        st('trade_cancel'),
        st('biometrics_open_settings'),
        [280],
      ).subscribe((answer) => {
        if (answer === '1') openAppSettings();
      });
  };

  const turnOn = () => {
    if (!(isByPasscode ? canUsePasscode : isSupport)) leadToSettings();
    else if (offer)
      showBiometricsFactorAuthWarning({ str: st, theme, bindData: offer, navigation }, supportType);
    else bind();
  };
  return {
    feature,
    supportType,
    isOn: Boolean(isBound),
    isBusy: isBusy || isBound === undefined,
    change: (isOn: boolean) => {
      if (isBusy) return;
      if (isOn) turnOn();
      else unbind();
    },
  };
};
