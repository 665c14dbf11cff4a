import dayjs from 'dayjs';
import { View } from 'react-native';
import { type PlainMessageId, useLocale, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { toCardLetters } from '@/card/form/toCardLetters';
import type { ActionForm } from '@/card/form/useActionForm';
import {
  baseValidators,
  type CardFieldKey,
  type CardFieldValues,
  fullNameOf,
  tidyFields,
} from '@/card/form/validators';
import type { CardIssuer } from '@/card/terms';
import { FormField, type FormFieldProps } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { ErrorText } from '@/component/text/ErrorText';
import { now } from '@/network/clock/now';
import { CountryFormField } from './CountryFormField';
import { DateFormField } from './DateFormField';
import { PhoneFormField } from './PhoneFormField';

/** Minimum age for a card. */
const minAge = 18;

export const cardFieldLabels: Record<CardFieldKey, PlainMessageId> = {
  cardholder_first_name: 'word_first_name',
  cardholder_surname: 'card_form_surname',
  contact_number: 'card_form_phone',
  email: 'card_form_email',
  birth_date: 'card_form_birth_date',
  region: 'card_form_region',
  city: 'card_form_city',
  street: 'card_form_street',
  house_number: 'card_form_house_number',
  post_code: 'card_form_post_code',
  share_user_id: 'card_form_uid',
  share_card_tips: 'card_form_note',
};

const inputOptions: Partial<Record<CardFieldKey, Partial<FormFieldProps>>> = {
  cardholder_first_name: { autoComplete: 'given-name', autoCapitalize: 'words' },
  cardholder_surname: { autoComplete: 'family-name', autoCapitalize: 'words' },
  email: { autoComplete: 'email', inputMode: 'email' },
  // Android suggests the user's city for "address-line2", as React Native translates it.
  city: { autoComplete: 'address-line2', autoCapitalize: 'words' },
  // The validators reject longer streets and house numbers.
  street: { autoComplete: 'address-line1', autoCapitalize: 'words', maxLength: 150 },
  house_number: { maxLength: 50 },
  post_code: { autoComplete: 'postal-code', autoCapitalize: 'characters' },
  share_user_id: { inputMode: 'numeric' },
};

const nameKeys = ['cardholder_first_name', 'cardholder_surname'] as const;

interface Props {
  form: ActionForm<CardFieldValues>;
  /** The fields to show, in this order. */
  keys: readonly CardFieldKey[];
  /** The issuer whose rules apply. */
  issuer: CardIssuer;
}

/** Fields of card forms. After a failed submission, each field shows its error while it is invalid. */
export const CardFields = ({ form: { values, errors, setValues }, keys, issuer }: Props) => {
  const st = useStr();
  const locale = useLocale();
  const style = useStyle(styles);
  const { error: errorColor } = useTheme();
  const validators = baseValidators({ st, issuer });
  const hasFailed = Object.keys(errors).length > 0;
  const tidiedValues = tidyFields(values);
  // Both names together can be too long, which marks the surname. Checked only after each one is valid.
  const namesError = nameKeys.some((key) => validators[key](tidiedValues[key]))
    ? undefined
    : validators.full_name(fullNameOf(tidiedValues));

  const field = (key: CardFieldKey) => {
    // As `problem`, it appears only after the user has left the field; as `error`, at once.
    const problem = validators[key](tidiedValues[key]);
    const common = {
      label: st(cardFieldLabels[key]),
      onChange: (text: string) => setValues({ [key]: text }),
      error: hasFailed ? problem : undefined,
    };
    if (key === 'region') return <CountryFormField key={key} {...common} value={values[key]} />;
    if (key === 'contact_number')
      return <PhoneFormField key={key} {...common} value={values[key]} problem={problem} />;
    if (key === 'birth_date') {
      const maximumDate = dayjs(now()).subtract(minAge, 'year').toDate();
      return <DateFormField key={key} {...common} value={values[key]} maximumDate={maximumDate} />;
    }
    // Cards can't carry all letters: for "José", this suggests "Jose". Undefined for valid values.
    const suggestion = toCardLetters(tidiedValues[key] ?? '', validators[key], locale);
    return (
      <View key={key}>
        <FormField
          {...inputOptions[key]}
          {...common}
          value={values[key] ?? ''}
          problem={problem}
          borderColor={key === 'cardholder_surname' && namesError ? errorColor : undefined}
        />
        {suggestion !== undefined && (
          <LinkButton
            text={st('card_form_use_letters', { text: suggestion })}
            onPress={() => setValues({ [key]: suggestion })}
          />
        )}
      </View>
    );
  };

  return (
    <View style={style.fields}>
      {keys.map((key) => {
        // Shown next to the first name.
        if (key === 'cardholder_surname') return null;
        if (key !== 'cardholder_first_name') return field(key);
        return (
          <View key={key} style={style.names}>
            <View style={style.row}>
              <View style={style.half}>{field(key)}</View>
              <View style={style.half}>{field('cardholder_surname')}</View>
            </View>
            {namesError !== undefined && <ErrorText style={style.wrong}>{namesError}</ErrorText>}
          </View>
        );
      })}
    </View>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 16 },
  names: { gap: 8 },
  row: { flexDirection: 'row', gap: 12 },
  half: { flex: 1, minWidth: 0 },
  wrong: { ...font.label, color: t.error },
}));
