import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { FieldWithError } from './FieldWithError';

interface Props {
  value: string;
  onChange: (text: string) => void;
  /** Asks the user to fill it in. */
  isMissing: boolean;
  /** Warns that the order can sell below the purchase price. */
  canLose: boolean;
}

/** Distance at which an order trails the price. */
export const TrailingField = ({ value, onChange, isMissing, canLose }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <FieldWithError problem={isMissing ? st('trade_error_input_trailing_percent') : undefined}>
      <PercentField
        label={st('order_form_trailing')}
        value={value}
        onTextChanged={onChange}
        maxValue={99.99}
        isError={isMissing}
      />
      {canLose && <Text style={style.text}>{st('order_form_trailing_loss')}</Text>}
    </FieldWithError>
  );
};

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
