import { useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { Text, TextInput, View } from 'react-native';
import { getReferralCode } from '@/account/referral/pendingReferralCode';
import { SignLayout } from '@/account/screens/sign/components/SignLayout';
import { useAppStyle } from '@/account/screens/sign/components/useAppStyle';
import { VerificationExpired } from '@/account/screens/verify/VerificationExpired';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormError } from '@/component/form/FormError';
import { FormField } from '@/component/form/FormField';
import { useEffectOnce } from '@/component/hooks/timing';
import { type NewPasswordStep, useNewPasswordStep } from './newPasswordStep';
import { PasswordField } from './PasswordField';
import { PasswordRuleList } from './PasswordRuleList';
import { passwordRules } from './passwordRules';
import { usePasswordField } from './usePasswordField';

const PasswordForm = ({ step }: { step: NewPasswordStep }) => {
  // `chosen` is the input of a failed attempt, `rejection` the reason for the failure.
  const { account, isSignUp = false, chosen, rejection } = step;
  const navigation = useNavigation();
  const st = useStr();
  const style = useStyle(styles);
  const shared = useAppStyle();
  const { field, focus, reject } = usePasswordField(chosen?.password);
  const password = field.value;
  const [referralCode, setReferralCode] = useState(chosen?.referralCode ?? '');
  /** The step that received the current answer. A new step means that the answer was rejected. */
  const [answeredStep, setAnsweredStep] = useState<NewPasswordStep>();
  const isBusy = answeredStep === step;

  useEffectOnce(() => {
    focus();
    // After a rejected password, keep the referral code that the user has entered.
    if (chosen) return undefined;
    const subscription = getReferralCode().subscribe((code) => setReferralCode(code ?? ''));
    return () => subscription.unsubscribe();
  });
  // Leaving the page cancels the sign-up, change or reset. This has no effect if it has already succeeded. Wait until the page has
  // closed, as a cancellation closes it, too.
  useEffect(
    () => navigation.addListener('beforeRemove', () => void setTimeout(step.cancel)),
    [navigation, step],
  );

  const submit = () => {
    if (isBusy) return;
    if (!passwordRules.every(({ isMet }) => isMet(password))) {
      reject(st('password_rules_missed'));
      return;
    }
    // `current` is the password that the new one replaces.
    if (password === step.current) {
      reject(st('password_same'));
      return;
    }
    keyboardDismiss();
    setAnsweredStep(step);
    step.answer({ password, referralCode: isSignUp ? referralCode.trim() : '' });
  };

  return (
    <SignLayout title={st('password_new_title')} text={isSignUp ? st('password_new_text') : undefined}>
      <View style={style.account}>
        <Text style={shared.textContent}>{st('password_for')}</Text>
        {/* Password managers store the password for the account in this field. */}
        <TextInput
          aria-label={st('password_for')}
          autoComplete="username"
          textContentType="username"
          readOnly
          value={account}
          style={style.name}
        />
      </View>
      <PasswordField {...field} isNew label={st('password_new_label')} onSubmitEditing={submit} />
      <PasswordRuleList password={password} />
      <FormError text={field.error || isBusy ? undefined : rejection} />
      {isSignUp && (
        <View style={style.referral}>
          <FormField
            label={st('password_referral_label')}
            value={referralCode}
            onChange={setReferralCode}
            autoComplete="off"
            returnKeyType="done"
            onSubmitEditing={submit}
          />
          <Text style={style.tip}>{st('password_referral_tip')}</Text>
        </View>
      )}
      <VButton
        type={VButtonType.primary}
        text={isSignUp ? st('sign_up_finish') : st('password_save')}
        loading={isBusy}
        onPress={submit}
      />
    </SignLayout>
  );
};

/** Sets the password of a new account, or replaces the one of an existing account. */
export default function SetPasswordPage() {
  const step = useNewPasswordStep();
  // Without a session, for example after a reload in the browser, the step has expired.
  return step ? <PasswordForm step={step} /> : <VerificationExpired />;
}

const styles = createStyles((t) => ({
  account: { flexDirection: 'row', alignItems: 'center', gap: 8, marginTop: -8 },
  name: {
    flex: 1,
    minWidth: 0,
    height: 20,
    padding: 0,
    fontSize: 14,
    color: t.accent,
    outlineWidth: 0,
  },
  referral: { gap: 8, marginTop: 8 },
  tip: { ...font.label, color: t.secondary },
}));
