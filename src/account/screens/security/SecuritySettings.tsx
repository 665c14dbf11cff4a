/*
 * Lays out the security settings as the security level followed by three titled sections. The
 * account hook supplies the data: without a `userId` nothing is rendered, and `securityItemsOf`
 * decides which authenticator and address rows appear. The password and FAQ rows are built here,
 * while the other rows come from `securityRows` and take no account from this component.
 */
import CircleQuestionMark from 'lucide-react-native/icons/circle-question-mark';
import LockKeyhole from 'lucide-react-native/icons/lock-keyhole';
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useAccountInfo } from '@/account/state/accountHooks';
import { securityItemsOf } from '@/account/views/securityItems';
import { useSecurityLevel } from '@/account/views/useSecurityLevel';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { SettingItem } from '@/component/row/SettingItem';
import { securityQuestions } from './faq/securityQuestions';
import {
  AddressRow,
  AntiPhishingRow,
  AuthenticatorRow,
  BiometricsRow,
  CancelAccountItem,
  DevicesRow,
  IdentityRow,
  PasskeyRow,
} from './securityRows';

/**
 * The heading role lets screen readers announce the title as a heading. `styles` is declared at
 * the end of the module, which works because it is only read during rendering.
 */
const SettingsSection = ({ title, children }: { title: string; children: ReactNode }) => (
  <View>
    <Text role="heading" style={useStyle(styles).title}>
      {title}
    </Text>
    {children}
  </View>
);

/** The account's security level. */
const SecurityLevel = () => {
  const st = useStr();
  const style = useStyle(styles);
  const securityLevel = useSecurityLevel();
  // Until there is a level, the block is left out. The hooks stand above this return, as React
  // needs the same hooks in each render.
  if (!securityLevel) return null;
  return (
    <View style={style.level}>
      <Text style={style.levelTitle}>{st('account_security_level')}</Text>
      <Text style={[style.levelTitle, { color: securityLevel.color }]}>{securityLevel.level}</Text>
    </View>
  );
};

/** Security settings of the signed-in user. Renders nothing for guests. */
export const SecuritySettings = () => {
  const st = useStr();
  const account = useAccountInfo();
  if (!account.userId) return null;
  // Runs on tap, so the questions are only put together when they are needed. The page receives
  // its title already translated.
  const openQuestions = () =>
    navigate('FAQDetailsPage', { routerName: st('faq_title'), subQuestions: securityQuestions(st) });
  // `gap` only separates views that exist, so a missing security level leaves no empty space
  // beyond the top padding.
  return (
    <View style={{ gap: 16, paddingTop: 16 }}>
      <SecurityLevel />
      <SettingsSection title={st('account_security_sign_in')}>
        <SettingItem
          noDivider
          icon={LockKeyhole}
          title={st('password_label')}
          value={st('account_security_change')}
          onPress={() => navigate('ChangePasswordPage')}
        />
        {securityItemsOf(account).map(({ key }) =>
          // The other keys are the email address and the phone number.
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
      <SettingsSection title={st('word_account')}>
        <SettingItem noDivider icon={CircleQuestionMark} title={st('faq_title')} onPress={openQuestions} />
        <CancelAccountItem />
      </SettingsSection>
    </View>
  );
};

/**
 * In `levelTitle` and `title`, the weight has to follow the spread of `font.body` to take
 * precedence over a weight set there. The accent colour of `levelTitle` applies to the label,
 * while the level itself overrides it with its own colour.
 */
const styles = createStyles((t) => ({
  level: {
    marginHorizontal: 16,
    minHeight: 48,
    paddingHorizontal: 16,
    borderRadius: corner.card,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: t.bgInfo,
  },
  levelTitle: { ...font.body, fontWeight: '600', color: t.accent },
  title: {
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 4,
    ...font.body,
    fontWeight: '600',
    color: t.secondary,
  },
}));
