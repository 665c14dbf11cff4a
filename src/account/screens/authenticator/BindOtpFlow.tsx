import { useNavigation } from '@react-navigation/native';
import ShieldCheck from 'lucide-react-native/icons/shield-check';
import { useEffect } from 'react';
import { Text, View } from 'react-native';
import type { AccountIdentity } from '@/account/state/accountInfo';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { useConfirmLeave } from '@/community/views/useConfirmLeave';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { BindOtpPage } from './BindOtpPage';
import { useOtpBinding } from './useOtpBinding';

/**
 * Binds an authenticator app. The user starts here and enters verification codes on a separate page. Then this page shows the key
 * for the app, and asks for its first code.
 */
export const BindOtpFlow = ({ accounts }: { accounts: AccountIdentity[] }) => {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const navigation = useNavigation();
  const { start, isBusy, error, keyStep, isBound } = useOtpBinding(accounts);
  // The user may have added the key to an authenticator app already. Leaving makes it invalid, unless its first code is being
  // verified: then the authenticator may still be bound.
  useConfirmLeave(keyStep !== undefined && !isBound, {
    title: st('authenticator_leave'),
    content: st(keyStep?.isCodePending ? 'authenticator_maybe_on' : 'authenticator_leave_text'),
    stay: st('authenticator_leave_not'),
  });
  // The user may have left the page before the response arrived.
  useEffect(() => {
    if (isBound && navigation.isFocused()) goBack();
  }, [isBound, navigation]);

  if (keyStep)
    return (
      <BindOtpPage
        authenticatorKey={keyStep.authenticatorKey}
        rejectionCount={keyStep.rejectionCount}
        rejection={keyStep.rejection}
        onCode={keyStep.submitCode}
      />
    );
  return (
    <AccountFormPage
      title={st('authenticator_bind_title')}
      footer={
        <>
          <FormError text={error} />
          <VButton
            type={VButtonType.primary}
            text={st('authenticator_start')}
            loading={isBusy}
            onPress={start}
          />
        </>
      }
    >
      <View style={style.intro}>
        <ShieldCheck size={56} strokeWidth={1.5} color={theme.accent} />
        <Text style={style.title}>{st('authenticator_intro_title')}</Text>
      </View>
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  intro: { alignItems: 'center', gap: 12, paddingVertical: 32 },
  title: { ...font.title, fontWeight: '600', textAlign: 'center', color: t.accent },
}));
