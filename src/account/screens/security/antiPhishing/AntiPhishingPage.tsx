/*
 * Shows how the code looks in an email while the user types it, and saves it after a verification.
 * The preview takes the typed text first, then the loaded code, then an example or dots. Saving
 * passes the trimmed input to an `AntiPhishingSession`, run by `useVerification`, which also
 * provides the busy state. Success refreshes the cached query and closes the page; an error stays
 * below the field until the next edit or attempt.
 */
import Mail from 'lucide-react-native/icons/mail';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { useAccountInfoUserId } from '@/account/state/accountHooks';
import { requestVerification } from '@/account/verification/requestVerification';
import { AntiPhishingSession } from '@/account/verification/transactions/withdrawSessions';
import { useVerification } from '@/account/verification/useVerification';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { createGoBack } from '@/base/route/navigation';
import { BuildConfig } from '@/base/texts/BuildConfig';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { keyboardDismiss } from '@/component/alert/keyboardDismiss';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { ErrorText } from '@/component/text/ErrorText';
import { toast } from '@/component/toast/toast';
import { queries } from '@/network/query/queries';
import { antiPhishing, useAntiPhishing } from './useAntiPhishing';

/**
 * Long enough to be hard to guess, short enough to recognise at a glance. Marks are parts of letters, such as the vowel signs of
 * Hindi.
 */
const isValidCode = (code: string) => /^[\p{L}\p{M}\p{N}]{4,20}$/u.test(code);

/** Sets the anti-phishing code, which genuine emails of the exchange contain. */
export default function AntiPhishingPage() {
  const st = useStr();
  const style = useStyle(styles);
  const theme = useTheme();
  const { isBusy, runVerification } = useVerification();
  // Without a user ID, the query is disabled and `data` stays undefined, so the preview shows
  // dots.
  const { data } = useAntiPhishing(useAccountInfoUserId() !== undefined);
  const [input, setInput] = useState('');
  const [failure, setFailure] = useState<string>();
  // `data` is typed as unknown, so anything but a text counts as no code. While loading or after
  // an error, the labels are thus those for setting a first code.
  const currentCode = typeof data === 'string' ? data : '';
  // Only the ends are trimmed: " ann1 " becomes "ann1" and is valid, while "an n1" keeps its inner
  // space and is refused. The field itself keeps the raw text, whose spaces count towards
  // `maxLength`.
  const code = input.trim();
  const isValid = isValidCode(code);

  const save = () => {
    // The keyboard's done key also calls this, even when the button is disabled or loading, so
    // both conditions are checked again.
    if (!isValid || isBusy) return;
    keyboardDismiss();
    setFailure(undefined);
    // Created before the verification starts, while the user is still on this page, and called
    // only after success.
    const closePage = createGoBack();
    // The session also saves the code after the verification.
    runVerification(
      requestVerification(AntiPhishingSession, (session) => session.start({ code })),
      {
        next: () => {
          // Not awaited, so the message and the closing don't wait for the reload. Without the
          // refresh, other users of this query could keep showing the old code.
          void queries.refresh(antiPhishing.key);
          toast(st('anti_phishing_saved'));
          closePage();
        },
        // The page stays open and keeps the input, so the user can correct it or try again.
        error: (error: unknown) => setFailure(parseErrorTips(st, error)),
      },
    );
  };

  return (
    <AccountFormPage
      title={st('anti_phishing_title')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st(currentCode ? 'anti_phishing_change' : 'anti_phishing_set')}
          disabled={!isValid}
          loading={isBusy}
          onPress={save}
        />
      }
    >
      <Text style={style.text}>{st('anti_phishing_text')}</Text>
      <View style={style.mail}>
        <Mail size={20} color={theme.accent} />
        <View style={style.texts}>
          <Text style={style.sender}>{BuildConfig.getAppShortName()}</Text>
          <Text style={style.line}>{st('anti_phishing_in_mail')}</Text>
          <Text numberOfLines={1} style={[style.code, !code && !currentCode && style.missing]}>
            {/* `data` is '' if the user has no code, which shows an example, and undefined while loading. */}
            {code || currentCode || (data === '' ? st('anti_phishing_example') : '…')}
          </Text>
        </View>
      </View>
      <FormField
        label={st(currentCode ? 'anti_phishing_new_label' : 'anti_phishing_label')}
        value={input}
        onChange={(text) => {
          setInput(text);
          // The message was about the previous text, so it goes with the first edit.
          setFailure(undefined);
        }}
        maxLength={20}
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete="off"
        returnKeyType="done"
        onSubmitEditing={save}
      />
      {failure !== undefined && <ErrorText style={style.failure}>{failure}</ErrorText>}
      <Text style={style.hint}>{st('anti_phishing_hint')}</Text>
    </AccountFormPage>
  );
}

/**
 * `missing` comes after `code` in the style list and so replaces its green for the example and the
 * dots.
 */
const styles = createStyles((t) => ({
  text: { ...font.body, color: t.secondary },
  mail: {
    flexDirection: 'row',
    gap: 12,
    padding: 16,
    borderRadius: corner.card,
    backgroundColor: t.bgInfo,
  },
  texts: { flex: 1, alignItems: 'flex-start', gap: 2 },
  sender: { ...font.body, fontWeight: '600', color: t.accent },
  line: { ...font.label, color: t.secondary },
  code: { ...font.large, fontWeight: '600', color: t.green },
  missing: { color: t.secondary },
  failure: { marginTop: -12, ...font.body, color: t.error },
  hint: { marginTop: -12, ...font.label, color: t.secondary },
}));
