import { View } from 'react-native';
import { countryName } from '@/account/regions/countryName';
import { findCountry, ModuleScene } from '@/account/regions/getCountryList';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormField } from '@/component/form/FormField';
import { type Person, type PersonKey, personRules, validate } from '../../fiat/personFields';

const firstName = { label: 'fiat_first_name', autoComplete: 'given-name', autoCapitalize: 'words' } as const;
const lastName = { label: 'fiat_last_name', autoComplete: 'family-name', autoCapitalize: 'words' } as const;
const inputs = {
  first_english_name: firstName,
  last_english_name: lastName,
  firstname: firstName,
  lastname: lastName,
  city: { label: 'fiat_city', autoComplete: 'address-line2', autoCapitalize: 'words' },
  address: { label: 'fiat_street', autoComplete: 'street-address', autoCapitalize: 'words' },
  postal_code: { label: 'fiat_postal_code', autoComplete: 'postal-code', autoCapitalize: 'characters' },
  expire_date: { label: 'fiat_expire_date', autoComplete: 'off', autoCapitalize: 'none' },
} as const;

/** A day that is still to come, written as "2030-08-29". */
const isComingDay = (text: string) => {
  const day = new Date(`${text}T00:00:00Z`);
  return (
    /^\d{4}-\d\d-\d\d$/.test(text) &&
    !Number.isNaN(day.getTime()) &&
    day.toISOString().startsWith(text) &&
    day.getTime() > Date.now()
  );
};

/** Whether all that is asked for is there, and what is wrong with each field. */
export const usePersonCheck = (person: Person, keys: readonly PersonKey[]) => {
  const st = useStr();
  const rules = personRules(st);
  const problemOf = (key: PersonKey): string | undefined => {
    const value = person[key] ?? '';
    if (key === 'expire_date' && value && !isComingDay(value)) return st('fiat_expire_date_wrong');
    return validate(rules[key], value) || undefined;
  };
  return { problemOf, isComplete: keys.every((key) => person[key] && !problemOf(key)) };
};

interface Props {
  keys: readonly PersonKey[];
  person: Person;
  onChange: (part: Person) => void;
}

/** Name and address of the user, as banks want them. */
export const PersonForm = ({ keys, person, onChange }: Props) => {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  const { problemOf } = usePersonCheck(person, keys);
  const country = findCountry(person.country);
  const chooseCountry = () =>
    navigate('AreaCodePage', {
      moduleScene: ModuleScene.compliance,
      selectItem: country,
      onChoose: ({ code }) => onChange({ country: code }),
    });
  return (
    <View style={style.fields}>
      {keys.map((key) => {
        if (key === 'country')
          return (
            <ChoiceField
              key={key}
              label={st('fiat_country')}
              value={country && countryName(country, locale)}
              onPress={chooseCountry}
            />
          );
        const { label, ...input } = inputs[key];
        return (
          <FormField
            key={key}
            {...input}
            label={st(label)}
            value={person[key] ?? ''}
            onChange={(text) => onChange({ [key]: text })}
            problem={problemOf(key)}
            hint={key === 'expire_date' ? st('fiat_expire_date_like') : undefined}
          />
        );
      })}
    </View>
  );
};

const styles = createStyles(() => ({ fields: { gap: 16 } }));
