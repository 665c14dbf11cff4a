import { countryName } from '@/account/regions/countryName';
import { findCountry, ModuleScene } from '@/account/regions/getCountryList';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ChoiceField } from '@/component/form/ChoiceField';

interface Props {
  label: string;
  /** ISO code of the country. */
  value?: string;
  onChange: (code: string) => void;
  error?: string;
}

/** Field for a country in the forms for payment cards, such as that of the cardholder's address. Opens a page with a list. */
export const CountryFormField = ({ label, value, onChange, error }: Props) => {
  const st = useStr();
  const country = findCountry(value);
  const choose = () =>
    navigate('AreaCodePage', {
      // Lists countries without their area codes.
      moduleScene: ModuleScene.compliance,
      selectItem: country,
      // The forms for cards don't offer Russia.
      canUseRus: false,
      onChoose: ({ code }) => onChange(code),
    });
  return (
    <ChoiceField label={label} value={country && countryName(country, st)} error={error} onPress={choose} />
  );
};
