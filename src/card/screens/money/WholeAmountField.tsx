import { Text } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormField } from '@/component/form/FormField';
import { readNumber } from '@/component/form/number/parseNumberInput';

interface Props {
  label: string;
  value: string;
  coin: string;
  onChange: (text: string) => void;
  /** Error text that appears immediately. */
  error?: string;
  /** Error text that appears only after the user has left the field. */
  problem?: string;
  hint?: string;
}

/** Field for a whole number. It accepts other numbers, too: the caller checks the value and passes the `problem`. */
export const WholeAmountField = ({ coin, onChange, ...field }: Props) => {
  const style = useStyle(styles);
  return (
    <FormField
      {...field}
      onChange={(typed) => onChange(readNumber(typed).text)}
      inputMode="numeric"
      button={<Text style={style.unit}>{coin}</Text>}
    />
  );
};

const styles = createStyles((t) => ({
  unit: { paddingHorizontal: 12, ...font.body, color: t.secondary },
}));
