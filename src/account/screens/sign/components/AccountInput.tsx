import { useNavigation } from '@react-navigation/native';
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { AccountCode as AccountKind } from '@/account/errors/inputChecks';
import { countryName } from '@/account/regions/countryName';
import { ModuleScene } from '@/account/regions/getCountryList';
import { type AccountEntry, readAccountEntry } from '@/account/screens/sign/accountEntry';
import { SignType, type InitialEntry } from '@/account/screens/sign/initialEntry';
import type { SignParams } from '@/account/screens/sign/routes';
import { AreaCodeButton } from '@/account/views/AreaCodeButton';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';

export interface AccountInputHandle {
  /** Returns the address. If it is invalid, shows an error and returns undefined. */
  read: () => AccountEntry | undefined;
  /** The current text, valid or not, to prefill another page. */
  typed: () => Pick<SignParams, 'account' | 'accountCode' | 'countryInfo'>;
  /** Shows why the address was rejected. */
  reject: (reason: string) => void;
}

interface Props {
  ref?: Ref<AccountInputHandle>;
  type: SignType;
  /** Whether the field takes an email address or a phone number. */
  accountKind: AccountKind;
  /** Initial text, the type of address that it belongs to, and the initial country. */
  initialEntry: InitialEntry;
  /** Focuses the field when the page opens. */
  hasAutoFocus?: boolean;
  /** Called by Enter, or by the keyboard's submit key. */
  onSubmit: () => void;
}

/** What browsers and phones fill in. To sign in, password managers expect `username`, also for a phone number. */
const autofill = {
  signIn: { autoComplete: 'username', textContentType: 'username' },
  email: { autoComplete: 'email', textContentType: 'emailAddress' },
  phone: { autoComplete: 'tel', textContentType: 'telephoneNumber' },
} as const;

/** Field for an email address, or for a phone number with area code. Each keeps its text while the other is visible. */
export const AccountInput = ({ ref, type, accountKind, initialEntry, hasAutoFocus, onSubmit }: Props) => {
  const navigation = useNavigation();
  const st = useStr();
  const field = useRef<TextInput>(null);
  const [texts, setTexts] = useState({
    EMAIL: '',
    PHONE_NUMBER: '',
    [initialEntry.accountKind]: initialEntry.text,
  });
  const [country, setCountry] = useState(initialEntry.country);
  const [error, setError] = useState<{ accountKind: AccountKind; text: string }>();
  const text = texts[accountKind];
  const isPhone = accountKind === AccountKind.PHONE_NUMBER;

  // The effect focuses the field after each switch between email and phone. With `hasAutoFocus`, opening the page counts as a
  // switch, too: the previous type is then undefined.
  const previousKind = useRef(hasAutoFocus ? undefined : accountKind);
  useEffect(() => {
    if (previousKind.current !== accountKind) field.current?.focus();
    previousKind.current = accountKind;
  }, [accountKind]);

  const reject = (reason: string) => {
    setError({ accountKind, text: reason });
    field.current?.focus();
  };
  useImperativeHandle(ref, () => ({
    read: () => {
      const entry = readAccountEntry(text, accountKind, country);
      if (!entry) reject(isPhone ? st('account_input_wrong_phone') : st('account_input_wrong_email'));
      return entry;
    },
    typed: () => ({ account: text.trim() || undefined, accountCode: accountKind, countryInfo: country }),
    reject,
  }));

  const chooseCountry = () =>
    navigate('AreaCodePage', {
      moduleScene: ModuleScene.account,
      selectItem: country,
      onChoose: (selectedCountry) => {
        setCountry(selectedCountry);
        // Focus the number when the user returns to this page.
        const unsubscribe = navigation.addListener('focus', () => {
          unsubscribe();
          field.current?.focus();
        });
      },
    });

  const addressAutofill = isPhone ? autofill.phone : autofill.email;
  const { autoComplete, textContentType } = type === SignType.signIn ? autofill.signIn : addressAutofill;
  return (
    <FormField
      key={accountKind}
      ref={field}
      label={isPhone ? st('account_input_phone') : st('account_input_email')}
      value={text}
      onChange={(newText) => {
        setTexts({ ...texts, [accountKind]: newText });
        setError(undefined);
      }}
      error={error?.accountKind === accountKind ? error.text : undefined}
      autoComplete={autoComplete}
      textContentType={textContentType}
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
