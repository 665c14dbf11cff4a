import { useEffect } from 'react';
import { Text, View } from 'react-native';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { useBiometricBound } from '@/account/deviceKeys/useBiometricBound';
import { useSupportedBiometry } from '@/account/deviceKeys/useSupportedBiometry';
import { getVerifyIcon } from '@/account/screens/passkey/getVerifyIcon';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { useAppCenterSheet } from '@/component/sheet/centerSheet';
import { currentValueOf } from '@/network/store/currentValueOf';

interface Props {
  onDone: () => void;
  navigate: typeof navigate;
  /** "FaceID" or "TouchID", if known. */
  sensor?: string;
}

/** Offers to sign in and confirm by face or fingerprint. */
const BiometricsAuthEnableView = ({ navigate: openPage, sensor, onDone }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  const sheet = useAppCenterSheet();
  const feature = BiometryUtils.getTypeName(st, sensor);
  const close = () => {
    sheet.dismiss();
    onDone();
  };
  const turnOn = () => {
    close();
    openPage('BiometricsAuth');
  };
  return (
    <View style={style.card}>
      <View style={style.icon}>
        {getVerifyIcon(sensor === 'FaceID' ? 'FaceId' : 'TouchId', {
          size: 48,
          strokeWidth: 1.5,
          color: accent,
        })}
      </View>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {st('biometrics_switch', { feature })}
      </Text>
      <Text style={style.text}>{st('biometrics_about_text', { feature })}</Text>
      <VButton type={VButtonType.primary} text={st('biometrics_auth_goto_setting')} onPress={turnOn} />
      <VButton text={st('word_later')} onPress={close} />
    </View>
  );
};

const { KEY_ACCOUNT_PAGE_GUIDE_SHOWED, KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED } = LocalStorageKey;

const isFlagSet = (key: string) => currentValueOf(LocalStorage.get(key)) === 'true';

/**
 * Renders nothing. Opens the offer once per device, for users who have seen the guide of the account page. Calls `onDone` when it
 * is closed, or immediately if it isn't shown: the next offer at start waits for that.
 */
export default function BiometricsOffer({ onDone }: { onDone: () => void }) {
  const sheet = useAppCenterSheet();
  const userId = useAccountInfoUserId();
  // `true` turns the check on. Without it, the result stays undefined.
  const isBound = useBiometricBound(true);
  const { isSupport, supportType } = useSupportedBiometry();
  const isExpired = AccountManager.shared.isRefreshExpired();
  // Devices in the "safe list" protect the key by biometrics, others by the passcode or not at all.
  const isEligible = BiometryUtils.isDeviceInSafeList() && Boolean(userId) && !isExpired;
  const canBind = isSupport && isBound === false;
  // Whether the offer can be decided on. `isSupport` and `isBound` are undefined while loading. They don't matter if the user isn't
  // eligible, nor does `isBound` without a sensor.
  const isLoaded = !isEligible || isSupport === false || (isSupport && isBound !== undefined);
  useEffect(() => {
    if (!isLoaded) return;
    const isFirstOffer =
      isFlagSet(KEY_ACCOUNT_PAGE_GUIDE_SHOWED) && !isFlagSet(KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED);
    if (!isEligible || !canBind || !isFirstOffer) {
      onDone();
      return;
    }
    const offer = <BiometricsAuthEnableView navigate={navigate} sensor={supportType} onDone={onDone} />;
    // `false`: a tap outside doesn't close the dialog.
    sheet.present(offer, false);
    LocalStorage.set(KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED, 'true');
  }, [sheet, isEligible, canBind, isLoaded, supportType, onDone]);
  return null;
}

const styles = createStyles((t) => ({
  card: { padding: 24, gap: 12 },
  icon: { alignItems: 'center' },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
  text: { marginBottom: 8, ...font.body, textAlign: 'center', color: t.secondary },
}));
