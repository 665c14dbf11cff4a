import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import { View } from 'react-native';
import { navigateTo } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/list/SettingItem';
import { useAccountInfo } from '../../state/accountHooks';
import { securityItemsOf } from '../../views/securityItems';
import { securityQuestions } from './faq/securityQuestions';
import { CancelAccountItem } from './rows/CancelAccountItem';
import { AddressRow } from './settings/AddressRow';
import { AntiPhishingRow } from './settings/AntiPhishingRow';
import { AuthenticatorRow } from './settings/AuthenticatorRow';
import { BiometricsRow } from './settings/BiometricsRow';
import { DevicesRow } from './settings/DevicesRow';
import { IdentityRow } from './settings/IdentityRow';
import { PasskeyRow } from './settings/PasskeyRow';
import { SettingsSection } from './settings/SettingsSection';

/** Everything that keeps the signed-in user's account safe, and how it stands. Guests see nothing. */
export const SecuritySettings = () => {
  const st = useStr();
  const account = useAccountInfo();
  if (!account.userId) return null;
  const openQuestions = () =>
    navigateTo('FAQDetailsPage', { routerName: st('faq_title'), subQuestions: securityQuestions(st) });
  return (
    <View style={{ gap: 16, paddingTop: 16 }}>
      <SettingsSection title={st('account_security_sign_in')}>
        <SettingItem
          noDivider
          icon={LockKeyhole}
          title={st('change_password_row')}
          value={st('account_security_change')}
          onPress={() => navigateTo('ChangePasswordPage')}
        />
        {securityItemsOf(account).map(({ key }) =>
          key === 'otp' ? <AuthenticatorRow key={key} /> : <AddressRow key={key} kind={key} />,
        )}
        <PasskeyRow />
        <BiometricsRow />
      </SettingsSection>
      <SettingsSection title={st('account_security_protection')}>
        <IdentityRow />
        <AntiPhishingRow />
        <DevicesRow />
      </SettingsSection>
      <SettingsSection title={st('account_security_account')}>
        <SettingItem noDivider icon={CircleQuestionMark} title={st('faq_title')} onPress={openQuestions} />
        <CancelAccountItem />
      </SettingsSection>
    </View>
  );
};
