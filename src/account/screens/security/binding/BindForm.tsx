import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { AccountType } from '@/account/client/AccountType';
import { accountErrors } from '@/account/errors/accountErrors';
import { AccountCode as AccountKind } from '@/account/errors/inputChecks';
import { ModuleScene } from '@/account/regions/getCountryList';
import { readAccountEntry } from '@/account/screens/sign/accountEntry';
import { readInitialEntry, SignType } from '@/account/screens/sign/initialEntry';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useSession } from '@/account/verification/useSession';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { AreaCodeButton } from '@/account/views/AreaCodeButton';
import { goBack, navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { FormField } from '@/component/form/FormField';
import { ProgressHud } from '@/component/progress/ProgressHud';
import { ErrorText } from '@/component/text/ErrorText';
import { bindAccount } from './bindAccount';

interface Props {
  /** Type of the address to add. */
  bindType: AccountType;
  /** Existing addresses of the account, which are verified, too. Empty if there is none. */
  phone: string;
  email: string;
}

/** Adds an email address or a phone number to an account that has only the other one. */
export const BindForm = ({ bindType, phone, email }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const replaceSession = useSession();
  const navigation = useNavigation();
  const isPhone = bindType === AccountType.phoneNumber;
  const accountKind = isPhone ? AccountKind.PHONE_NUMBER : AccountKind.EMAIL;
  // The same default as in the sign-up form.
  const [country, setCountry] = useState(() => readInitialEntry({}, SignType.signUp).country);
  const [text, setText] = useState('');
  const [failure, setFailure] = useState<string>();
  const [isBusy, setBusy] = useState(false);

  // Parsing also accepts the other type, such as an email address instead of a phone number.
  const parsedEntry = readAccountEntry(text, accountKind, country);
  const entry = parsedEntry?.accountType === bindType ? parsedEntry : undefined;
  const submit = () => {
    if (!entry || isBusy) return;
    setBusy(true);
    setFailure(undefined);
    replaceSession(
      bindAccount({
        entry,
        known: { phone, email },
        onEnd: () => setBusy(false),
        onSuccess: () => {
          AccountManager.shared.refreshUserInfo();
          ProgressHud.showSuccessWithStatus(st('account_bind_done'));
          // The user may have left the page before the response arrived.
          if (navigation.isFocused()) goBack();
        },
        onError: (error) => setFailure(accountErrors.parseErrorTips(st, error)),
      }),
    );
  };
  const chooseCountry = () =>
    navigate('AreaCodePage', { moduleScene: ModuleScene.account, selectItem: country, onChoose: setCountry });

  return (
    <AccountFormPage
      title={st(isPhone ? 'account_bind_phone' : 'account_bind_email')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('verify_continue')}
          disabled={!entry}
          loading={isBusy}
          onPress={submit}
        />
      }
    >
      <FormField
        before={
          isPhone && (
            <AreaCodeButton
              country={country}
              label={st('account_bind_area_code', { code: country.phoneAreaCode })}
              onPress={chooseCountry}
            />
          )
        }
        label={st(isPhone ? 'bind_phone_radio_title' : 'bind_email_radio_title')}
        value={text}
        onChange={(next) => {
          setText(next);
          setFailure(undefined);
        }}
        // Hidden while the field is empty, and until the user leaves it.
        problem={
          entry ? undefined : st(isPhone ? 'invalid_username_toast_phone' : 'invalid_username_toast_email')
        }
        autoCapitalize="none"
        autoCorrect={false}
        autoComplete={isPhone ? 'tel-national' : 'email'}
        inputMode={isPhone ? 'tel' : 'email'}
        returnKeyType="next"
        onSubmitEditing={submit}
      />
      {failure !== undefined && <ErrorText style={style.failure}>{failure}</ErrorText>}
    </AccountFormPage>
  );
};

const styles = createStyles((t) => ({
  failure: { marginTop: -12, ...font.body, color: t.error },
}));
