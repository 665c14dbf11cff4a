import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { FormField } from '@/component/form/FormField';
import { isBegunNumber, readNumber } from '@/component/form/number/parseNumberInput';
import { fieldText, readAmount } from '@/wallet/withdrawal/amount';

interface Props {
  label: string;
  value: string;
  onChange: (text: string) => void;
  /** The coin that is counted: its name, or a way to choose it. */
  coin: ReactNode;
  /** All that there is, as a decimal text; nothing, or "NaN", while that isn't known. */
  most?: string;
  /** For forms that keep to all that there is while it moves. */
  onAll?: () => void;
  problem?: string;
  /** What is wrong with an empty field, once it was to be sent. */
  missing?: string;
  hint?: string;
}

/** How much of a coin. */
export const AmountField = ({ label, value, onChange, coin, most, onAll, problem, missing, hint }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const isUnfinished = readAmount(value) === undefined && isBegunNumber(value);
  const hasNone = !(Number(most) > 0);
  return (
    <FormField
      label={label}
      value={value}
      onChange={(typed) => onChange(readNumber(typed, { before: value }).text)}
      inputMode="decimal"
      // As in every field for numbers, it then stands as it was understood.
      onBlur={() => {
        const amount = readNumber(value).value;
        if (amount) onChange(fieldText(amount));
      }}
      // Who types 60,000 is not told at 60,0 that it can't be read.
      error={value === '' ? missing : isUnfinished ? undefined : problem}
      problem={problem}
      hint={hint}
      button={
        <View style={style.end}>
          {typeof coin === 'string' ? <Text style={style.unit}>{coin}</Text> : coin}
          <TouchableOpacity
            disabled={hasNone}
            onPress={() => {
              if (onAll) onAll();
              else if (most !== undefined) onChange(fieldText(most));
            }}
            style={style.all}
          >
            <Text style={[style.allText, hasNone && style.unit]}>{st('withdraw_amount_all')}</Text>
          </TouchableOpacity>
        </View>
      }
    />
  );
};

const styles = createStyles((t) => ({
  end: { flexDirection: 'row', alignItems: 'center' },
  unit: { ...font.body, color: t.secondary },
  all: { minHeight: 44, minWidth: 44, justifyContent: 'center', paddingHorizontal: 12 },
  allText: { ...font.body, fontWeight: '600', color: t.accent },
}));
