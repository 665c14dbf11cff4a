import { useState } from 'react';
import { countryName } from '@/account/regions/countryName';
import { type Country, findCountry, getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { wholePhoneNumber } from '@/account/regions/phoneNumber';
import { useAccountData } from '@/account/state/useAccountData';
import { AreaCodeButton } from '@/account/views/AreaCodeButton';
import { useIpLocation } from '@/base/ip/ipLocation';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { usePhoneAreaCode } from '@/card/form/usePhoneAreaCode';
import { FormField } from '@/component/form/FormField';

interface Props {
  label: string;
  /** "+4915112345678"; read once, since what is typed may still look different. */
  value?: string;
  onChange: (phone: string) => void;
  error?: string;
  problem?: string;
}

/** A phone number with its area code, typed with or without its first 0 or its area code. */
export const PhoneFormField = ({ label, value, onChange, error, problem }: Props) => {
  const st = useStr();
  const [, ownPhone] = useAccountData();
  const { remainingNumber } = usePhoneAreaCode(value);
  // Who has no number here yet probably calls from where the user does.
  const { codeAlpha3 } = usePhoneAreaCode(value || ownPhone);
  const here = findCountry(useIpLocation()?.country_code);
  const [text, setText] = useState(remainingNumber);
  const [country, setCountry] = useState<Country | undefined>(() =>
    getCountryList(ModuleScene.all).find((one) => one.codeAlpha3 === codeAlpha3),
  );
  const shown = country ?? here ?? getCountryList(ModuleScene.account)[0]!;
  const tell = (typed: string, of: Country) => {
    const whole = wholePhoneNumber(typed, of);
    setText(typed);
    setCountry(whole.country);
    onChange(typed.trim() && whole.number);
  };
  const chooseCountry = () =>
    navigate('AreaCodePage', {
      moduleScene: ModuleScene.all,
      selectItem: shown,
      onChoose: (chosen) => tell(text, chosen),
    });
  return (
    <FormField
      label={label}
      value={text}
      onChange={(typed) => tell(typed, shown)}
      error={error}
      problem={problem}
      inputMode="tel"
      autoComplete="tel"
      before={
        <AreaCodeButton
          country={shown}
          label={st('card_form_area_code', {
            country: countryName(shown, st),
            code: shown.phoneAreaCode,
          })}
          onPress={chooseCountry}
        />
      }
    />
  );
};
