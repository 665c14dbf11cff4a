/*
 * Shows the cardholder's name above the lines that `addressLines` makes from the delivery, and
 * beside them a button for changing the address if `onChange` is given. It keeps no state: the
 * parent decides what a press does.
 */
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { Delivery } from '@/card/terms';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { addressLines } from './addressLines';

interface Props {
  delivery: Delivery;
  /** Undefined once the card has been sent. */
  onChange?: () => void;
}

/** Postal address of a delivery. */
export const AddressLabel = ({ delivery, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.label}>
      <View style={style.texts}>
        <Text style={style.name}>{delivery.cardholder_name}</Text>
        {addressLines(delivery, st).map((line) => (
          <Text key={line} style={style.line}>
            {line}
          </Text>
        ))}
      </View>
      {onChange && (
        <TouchableOpacity aria-label={st('card_delivery_change')} onPress={onChange} style={style.button}>
          <Text style={style.change}>{st('card_delivery_change_short')}</Text>
        </TouchableOpacity>
      )}
    </View>
  );
};

/**
 * The texts take the width that the button leaves, so long lines wrap instead of pushing it out;
 * without a button, they fill the row. The button's end margin of -12 offsets its padding of 12,
 * so its text still ends at the edge of the label.
 */
const styles = createStyles((t) => ({
  label: { flexDirection: 'row', alignItems: 'flex-start' },
  texts: { flex: 1 },
  name: { ...font.body, fontWeight: '600', color: t.accent },
  line: { ...font.body, color: t.accentSub },
  // Large enough for a finger, while the text is aligned with the first line.
  button: { minHeight: 44, justifyContent: 'center', marginTop: -12, marginEnd: -12, paddingHorizontal: 12 },
  change: { ...font.body, fontWeight: '600', color: t.link },
}));
