import dayjs from 'dayjs';
import { useState } from 'react';
import { View } from 'react-native';
import { countryName } from '@/account/regions/countryName';
import { findCountry, ModuleScene } from '@/account/regions/getCountryList';
import { navigate } from '@/base/route/navigation';
import { useLocale, useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { toCardLetters } from '@/card/form/toCardLetters';
import { showDayChoice } from '@/component/date/DayChoice';
import { ChoiceField } from '@/component/form/ChoiceField';
import { FormField } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { now } from '@/network/clock/now';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { startOfDay } from '@/network/date/days';
import { type Person, type PersonKey, personRules, validate } from '@/wallet/fiat/personFields';

const firstName = {
  label: 'word_first_name',
  autoComplete: 'given-name',
  autoCapitalize: 'words',
} as const;
const lastName = {
  label: 'travel_rule_last_name',
  autoComplete: 'family-name',
  autoCapitalize: 'words',
} as const;
/** Text fields. The country and the expiry date are chosen on a page or sheet instead. */
const inputs = {
  // For transfers from the United States.
  first_english_name: firstName,
  last_english_name: lastName,
  // The cardholder's name in a billing address.
  firstname: firstName,
  lastname: lastName,
  // On Android, React Native translates "address-line2" to the city.
  city: { label: 'fiat_city', autoComplete: 'address-line2', autoCapitalize: 'words' },
  address: { label: 'fiat_street', autoComplete: 'street-address', autoCapitalize: 'words' },
  postal_code: { label: 'fiat_postal_code', autoComplete: 'postal-code', autoCapitalize: 'characters' },
} as const;

/** Date format of the bank: "2030-08-29". */
const isoDay = 'YYYY-MM-DD';

/** Validates the fields. `isComplete`: all are filled in and valid. */
export const usePersonCheck = (person: Person, keys: readonly PersonKey[]) => {
  const st = useStr();
  const rules = personRules(st);
  const problemOf = (key: PersonKey): string | undefined => {
    return validate(rules[key], person[key]) || undefined;
  };
  return { problemOf, isComplete: keys.every((key) => person[key] && !problemOf(key)) };
};

interface Props {
  keys: readonly PersonKey[];
  person: Person;
  /** Called with the changed field only. */
  onChange: (part: Person) => void;
}

/** Name and address, validated for banks. */
export const PersonForm = ({ keys, person, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { year_day } = useDateFormatter();
  const locale = useLocale();
  const rules = personRules(st);
  const { problemOf } = usePersonCheck(person, keys);
  // Index of the last field that the user has left. Empty fields before it show an error.
  const [lastLeftIndex, setLastLeftIndex] = useState(-1);
  const leaveField = (index: number) => setLastLeftIndex((current) => Math.max(current, index));
  const [editedKeys, setEditedKeys] = useState<ReadonlySet<PersonKey>>(new Set());
  /**
   * Error that is visible at once: for fields with a prefilled value, and for those that the user has skipped. Fields that the
   * user edits only show their `problem` when the user leaves them.
   */
  const visibleErrorOf = (key: PersonKey, index: number) => {
    const isEmpty = !person[key];
    const isPrefilled = !isEmpty && !editedKeys.has(key);
    const isSkipped = isEmpty && index <= lastLeftIndex;
    return isPrefilled || isSkipped ? problemOf(key) : undefined;
  };
  const country = findCountry(person.country);
  const chooseCountry = () =>
    navigate('AreaCodePage', {
      // Lists the countries without their calling codes.
      moduleScene: ModuleScene.compliance,
      selectItem: country,
      onChoose: ({ code }) => onChange({ country: code }),
    });
  const expiry = person.expire_date ? dayjs(person.expire_date) : undefined;
  const chooseExpiry = () =>
    showDayChoice({
      title: st('fiat_expire_date'),
      chosen: expiry?.toDate(),
      // The earliest expiry is tomorrow.
      first: new Date(startOfDay(now(), 1)),
      onChoose: (day) => onChange({ expire_date: dayjs(day).format(isoDay) }),
    });
  return (
    <View style={style.fields}>
      {keys.map((key, index) => {
        if (key === 'country')
          // Shows no error: without a country, only the button of the page is disabled.
          return (
            <ChoiceField
              key={key}
              label={st('fiat_country')}
              value={country && countryName(country, st)}
              onPress={chooseCountry}
            />
          );
        if (key === 'expire_date')
          return (
            <ChoiceField
              key={key}
              label={st('fiat_expire_date')}
              value={expiry && year_day(expiry.valueOf())}
              error={visibleErrorOf(key, index)}
              onPress={() => {
                leaveField(index);
                chooseExpiry();
              }}
            />
          );
        const { label, ...input } = inputs[key];
        // Banks refuse accents, so the form offers "Cadiz" for "Cádiz".
        const suggestion = toCardLetters(
          person[key] ?? '',
          (text) => validate(rules[key], text) || undefined,
          locale,
        );
        return (
          <View key={key}>
            <FormField
              {...input}
              label={st(label)}
              value={person[key] ?? ''}
              onChange={(text) => {
                setEditedKeys((currentKeys) => new Set([...currentKeys, key]));
                onChange({ [key]: text });
              }}
              problem={problemOf(key)}
              error={visibleErrorOf(key, index)}
              onBlur={() => leaveField(index)}
            />
            {suggestion !== undefined && (
              <LinkButton
                text={st('card_form_use_letters', { text: suggestion })}
                onPress={() => onChange({ [key]: suggestion })}
              />
            )}
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles(() => ({ fields: { gap: 16 } }));
