/*
 * Shows whether an authenticator app is bound to the account, and picks the page to open from that
 * and from whether such an app is found here.
 */
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { Constants } from '@/platform/constants';
import { OtpState } from '../../../client/OtpState';
import { useAccountInfo } from '../../../state/accountHooks';
import { TOTP_SCHEME } from '../../authenticator/authenticatorApp';
import { useInstalledApp } from '../../authenticator/useInstalledApp';

/**
 * Has no text for an undefined state, so the row checks `otpState` before the lookup.
 */
const texts = { [OtpState.BOUND]: 'security_bound', [OtpState.UNBOUND]: 'security_bind' } as const;

export const AuthenticatorRow = () => {
  const st = useStr();
  const { otpState } = useAccountInfo();
  // The hook stands on the left of `||` so that it runs on every render. On the web the result is
  // true in any case, and the install page is never opened.
  const isAppFound = useInstalledApp(TOTP_SCHEME) || Constants.os === 'web';
  const isBound = otpState === OtpState.BOUND;
  return (
    <SettingItem
      noDivider
      icon={ShieldCheck}
      title={st('bind_otp_radio_title')}
      value={otpState && st(texts[otpState])}
      isOn={isBound}
      tag={otpState === OtpState.UNBOUND ? st('account_security_recommended') : undefined}
      onPress={() => navigateTo(isBound || isAppFound ? 'GoogleAuth' : 'GAInstallPage')}
    />
  );
};
