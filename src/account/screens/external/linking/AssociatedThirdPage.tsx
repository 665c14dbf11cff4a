/*
 * Asks for the password of an existing account in order to link an external account to it. The
 * page takes its attempt from memory rather than from route parameters, and shows the expired
 * notice if there is none. `LinkingForm` reads the password and hands it to `useLinking`, which
 * runs the session and reports a wrong password back to the field. Closing the page removes the
 * attempt.
 */
import ExternalLink from 'lucide-react-native/icons/external-link';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { PasswordField } from '@/account/screens/password/PasswordField';
import { usePasswordField } from '@/account/screens/password/usePasswordField';
import { useMaskAccounts } from '@/account/screens/verify/step/useMaskAccounts';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { VerifyLayout } from '@/account/screens/verify/VerifyLayout';
import { openAgreement, RegisterTextBottomType } from '@/account/views/agreement';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { VButton, VButtonType } from '@/component/button/VButton';
import { LinkButton } from '@/component/form/LinkButton';
import { useEffectOnce } from '@/component/hooks/timing';
import { clearLinking, type LinkingAttempt, useLinkingAttempt } from './linkingAttempt';
import { useLinking } from './useLinking';

/** The terms that the user accepts by continuing, with a link. */
export const ServiceTipView = ({ callback }: { callback: () => void }) => {
  // `callback` is invoked without arguments, so the press event doesn't reach it.
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <View>
      <Text style={style.tip}>{st('set_psw_service_tips')}</Text>
      <TouchableOpacity role="link" onPress={() => callback()} style={style.row}>
        <Text style={style.link}>{st('set_psw_check_service')}</Text>
        <ExternalLink size={16} color={accent} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * Separate from the page so that its hooks run only when an attempt exists and can rely on it
 * being defined.
 */
const LinkingForm = ({ attempt }: { attempt: LinkingAttempt }) => {
  const st = useStr();
  const style = useStyle(styles);
  // Both can be present. The form then shows the email address, and the phone number only if the
  // email is empty.
  const [phone, email] = useMaskAccounts(attempt.accounts);
  const password = usePasswordField();
  // The returned `clearLinking` runs as the cleanup when the form unmounts. Clearing earlier would
  // lose nothing on screen, since the page keeps its own reference, but a remount would find no
  // attempt.
  useEffectOnce(() => {
    password.focus();
    // The attempt contains a credential, so it is removed when the page closes.
    return clearLinking;
  });

  // `password.reject` receives the text for a wrong password, so that error appears at the field
  // while others open a dialog. After such a rejection, `link` passes the next password to the
  // session that is still waiting instead of starting a new one.
  const { isBusy, link } = useLinking(attempt, password.reject);
  // Shared by the keyboard's submit key and the button. `link` ignores calls while busy, so using
  // both doesn't start two sessions.
  const submit = () => {
    const passwordText = password.read();
    // An empty result stops here, with the keyboard still open for typing.
    if (!passwordText) return;
    keyboardDismiss();
    link(passwordText);
  };
  return (
    <VerifyLayout title={st('third_link_title')}>
      <Text style={style.text}>{st('third_link_text')}</Text>
      <View style={style.cell}>
        <Text style={style.label}>{st('third_link_account')}</Text>
        <View style={style.account}>
          <Text style={style.accountText}>{email || phone}</Text>
        </View>
      </View>
      <View role="form" aria-label={st('third_link_title')} style={style.form}>
        <PasswordField {...password.field} label={st('password_label')} onSubmitEditing={submit} />
        <View style={style.forgotten}>
          <LinkButton text={st('sign_in_forgot')} onPress={() => navigate('ResetPasswordPage')} />
        </View>
        <VButton
          type={VButtonType.primary}
          text={st('third_link_confirm')}
          loading={isBusy}
          onPress={submit}
        />
      </View>
      <ServiceTipView callback={() => openAgreement(st, RegisterTextBottomType.userAgreement)} />
    </VerifyLayout>
  );
};

/** Links an external account to the user's existing account, after checking its password. */
export default function AssociatedThirdPage() {
  // Only the attempt with which the page was opened counts.
  const [attempt] = useState(useLinkingAttempt());
  // A reload empties the memory that holds the attempt, so opening this page's address directly
  // leads to the expired notice.
  return attempt ? <LinkingForm attempt={attempt} /> : <VerificationExpired />;
}

const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
  cell: { gap: 8 },
  label: { ...font.body, fontWeight: '600', color: t.accent },
  account: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: 12,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  accountText: { ...font.large, color: t.accent },
  form: { gap: 8 },
  forgotten: { flexDirection: 'row', justifyContent: 'flex-end' },
  tip: { ...font.label, color: t.secondary },
  row: { alignSelf: 'flex-start', minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 4 },
  link: { flexShrink: 1, ...font.label, fontWeight: '600', color: t.accent },
}));
