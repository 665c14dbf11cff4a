import { useNavigation } from '@react-navigation/native';
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { AccountCode } from '@/account/errors/inputChecks';
import { countryName } from '@/account/regions/countryName';
import { ModuleScene } from '@/account/regions/getCountryList';
import { type AccountEntry, readAccountEntry } from '@/account/screens/sign/accountEntry';
import type { SignParams } from '@/account/screens/sign/routes';
import { SignType, type StartEntry } from '@/account/screens/sign/startEntry';
import { AreaCodeButton } from '@/account/views/AreaCodeButton';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';

export interface AccountInputHandle {
  /** The address; when it can't be one, that is told beside its field. */
  read: () => AccountEntry | undefined;
  /** What is in the field, whether it can be an address or not: for another page to begin with. */
  typed: () => Pick<SignParams, 'account' | 'accountCode' | 'countryInfo'>;
  /** Tells beside the field why an address was refused. */
  refuse: (reason: string) => void;
}

interface Props {
  ref?: Ref<AccountInputHandle>;
  type: SignType;
  accountCode: AccountCode;
  start: StartEntry;
  /** The user can type at once. */
  isFirst?: boolean;
  /** Enter, or the keyboard's own button. */
  onSubmit: () => void;
}

/** An e-mail address, or a phone number with its area code. Each keeps its text while the other is shown. */
export const AccountInput = ({ ref, type, accountCode, start, isFirst, onSubmit }: Props) => {
  const navigation = useNavigation();
  const st = useStr();
  const field = useRef<TextInput>(null);
  const [texts, setTexts] = useState({ EMAIL: '', PHONE_NUMBER: '', [start.accountCode]: start.text });
  const [country, setCountry] = useState(start.country);
  const [error, setError] = useState<{ accountCode: AccountCode; text: string }>();
  const text = texts[accountCode];
  const isPhone = accountCode === AccountCode.PHONE_NUMBER;

  const shown = useRef(isFirst ? undefined : accountCode);
  // At once where this is the first field, and whenever the user has asked for the other kind.
  useEffect(() => {
    if (shown.current !== accountCode) field.current?.focus();
    shown.current = accountCode;
  }, [accountCode]);

  const refuse = (reason: string) => {
    setError({ accountCode, text: reason });
    field.current?.focus();
  };
  useImperativeHandle(ref, () => ({
    read: () => {
      const entry = readAccountEntry(text, accountCode, country);
      if (!entry) refuse(isPhone ? st('account_input_wrong_phone') : st('account_input_wrong_email'));
      return entry;
    },
    typed: () => ({ account: text.trim() || undefined, accountCode, countryInfo: country }),
    refuse,
  }));

  const chooseCountry = () =>
    navigate('AreaCodePage', {
      moduleScene: ModuleScene.account,
      selectItem: country,
      onChoose: (chosen) => {
        setCountry(chosen);
        // The number comes next, once the user is back on this page.
        const stop = navigation.addListener('focus', () => {
          stop();
          field.current?.focus();
        });
      },
    });

  // Password managers know an account by the text that they have put into this very field before.
  const autoComplete = type === SignType.signIn ? 'username' : isPhone ? 'tel' : 'email';
  return (
    <FormField
      key={accountCode}
      ref={field}
      label={isPhone ? st('account_input_phone') : st('account_input_email')}
      value={text}
      onChange={(next) => {
        setTexts({ ...texts, [accountCode]: next });
        setError(undefined);
      }}
      error={error?.accountCode === accountCode ? error.text : undefined}
      autoComplete={autoComplete}
      textContentType={type === SignType.signIn ? 'username' : isPhone ? 'telephoneNumber' : 'emailAddress'}
      inputMode={isPhone ? 'tel' : 'email'}
      returnKeyType="next"
      onSubmitEditing={onSubmit}
      before={
        isPhone && (
          <AreaCodeButton
            country={country}
            label={st('account_input_area_code', {
              country: countryName(country, st),
              code: country.phoneAreaCode,
            })}
            onPress={chooseCountry}
          />
        )
      }
    />
  );
};
