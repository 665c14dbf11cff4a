import { useState } from 'react';
import { countryName } from '@/account/regions/countryName';
import { type Country, findCountry, getCountryList, ModuleScene } from '@/account/regions/getCountryList';
import { toInternationalNumber } from '@/account/regions/phoneNumber';
import { useAccountData } from '@/account/state/useAccountData';
import { AreaCodeButton } from '@/account/views/AreaCodeButton';
import { useIpLocation } from '@/base/ip/ipLocation';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { usePhoneAreaCode } from '@/card/form/usePhoneAreaCode';
import { FormField } from '@/component/form/FormField';

interface Props {
  label: string;
  /** "+4915112345678". Only the initial value is used, as the text in the field can have another form. */
  value?: string;
  /** Receives the number in the same format as `value`, or an empty text. */
  onChange: (phone: string) => void;
  /** Error text that appears immediately. */
  error?: string;
  /** Error text that appears only after the user has left the field. */
  problem?: string;
}

/** Field for a phone number and its area code. Accepts numbers with or without the leading 0 or area code. */
export const PhoneFormField = ({ label, value, onChange, error, problem }: Props) => {
  const st = useStr();
  const [, ownPhone] = useAccountData();
  const { remainingNumber } = usePhoneAreaCode(value);
  // Without a number, start with the area code of the user's own phone.
  const { codeAlpha3 } = usePhoneAreaCode(value || ownPhone);
  const currentCountry = findCountry(useIpLocation()?.country_code);
  const [text, setText] = useState(remainingNumber);
  const [country, setCountry] = useState<Country | undefined>(() =>
    getCountryList(ModuleScene.all).find((listedCountry) => listedCountry.codeAlpha3 === codeAlpha3),
  );
  // `getCountryList` returns the same countries for all scenes.
  const displayedCountry = country ?? currentCountry ?? getCountryList(ModuleScene.account)[0]!;
  const update = (newText: string, selectedCountry: Country) => {
    // If the text contains an area code, `parsed.country` is its country instead of the selected one.
    const parsed = toInternationalNumber(newText, selectedCountry);
    setText(newText);
    setCountry(parsed.country);
    onChange(newText.trim() && parsed.number);
  };
  const chooseCountry = () =>
    navigate('AreaCodePage', {
      moduleScene: ModuleScene.all,
      selectItem: displayedCountry,
      onChoose: (newCountry) => update(text, newCountry),
    });
  return (
    <FormField
      label={label}
      value={text}
      onChange={(newText) => update(newText, displayedCountry)}
      error={error}
      problem={problem}
      inputMode="tel"
      autoComplete="tel"
      before={
        <AreaCodeButton
          country={displayedCountry}
          label={st('card_form_area_code', {
            country: countryName(displayedCountry, st),
            code: displayedCountry.phoneAreaCode,
          })}
          onPress={chooseCountry}
        />
      }
    />
  );
};
