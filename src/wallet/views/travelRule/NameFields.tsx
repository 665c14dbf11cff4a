import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormError } from '@/component/form/FormError';
import { FormField } from '@/component/form/FormField';

interface Field {
  label: string;
  value: string;
  onChange: (text: string) => void;
  /** Only Latin letters are allowed. */
  isLatin?: boolean;
}

interface Props {
  /** Explains the purpose of the names. */
  text: string;
  fields: Field[];
  /** Error text for other letters. */
  latinOnly: string;
  /** Why the server rejected the names. Displayed below the fields. */
  failure?: string;
}

const latinName = /^[A-Za-z][A-Za-z' -]*$/;
export const isLatinName = (name: string): boolean => latinName.test(name.trim());

/** Fields for the names of the sender or receiver, which some deposits and withdrawals must include by law ("travel rule"). */
export const NameFields = ({ text, fields, latinOnly, failure }: Props) => {
  const style = useStyle(styles);
  return (
    <View style={style.fields}>
      <Text style={style.text}>{text}</Text>
      {fields.map(({ isLatin = false, ...field }) => (
        <FormField
          key={field.label}
          {...field}
          // iPhones enter ’ instead of an apostrophe.
          onChange={(name) => field.onChange(isLatin ? name.replaceAll('’', "'") : name)}
          autoCapitalize="words"
          maxLength={35}
          error={isLatin && field.value && !isLatinName(field.value) ? latinOnly : undefined}
        />
      ))}
      <FormError text={failure} />
    </View>
  );
};

const styles = createStyles((t) => ({
  fields: { gap: 16 },
  text: { ...font.body, color: t.secondary },
}));
