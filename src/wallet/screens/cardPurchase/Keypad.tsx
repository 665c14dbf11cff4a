import Delete from 'lucide-react-native/icons/delete';
import { Text } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { keepKeyboardOpen } from '@/platform/page/typing';
import { localizedFieldText } from '@/wallet/withdrawal/amount';

/** The empty key deletes the last digit. */
const keys = ['1', '2', '3', '4', '5', '6', '7', '8', '9', '.', '0', ''];

/** Localized label of a key: the decimal separator depends on the language. */
const signOf = (key: string) => (key === '.' ? localizedFieldText('0.5').charAt(1) : key);

interface Props {
  /** Current text of the amount field. */
  text: string;
  onChange: (text: string) => void;
}

/** On-screen keypad for the amount field. */
export const Keypad = ({ text, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { accent } = useTheme();
  return (
    <LeftToRight style={style.keys}>
      {keys.map((key) => (
        <TouchableOpacity
          key={key}
          role="button"
          // Keeps the focus in the amount field.
          {...keepKeyboardOpen}
          aria-label={signOf(key) || st('quick_buy_crypto_delete_digit')}
          // Removes leading zeros.
          onPress={() => onChange(key ? `${text}${signOf(key)}`.replace(/^0+(?=\d)/, '') : text.slice(0, -1))}
          style={style.key}
        >
          {key ? <Text style={style.digit}>{signOf(key)}</Text> : <Delete size={24} color={accent} />}
        </TouchableOpacity>
      ))}
    </LeftToRight>
  );
};

const styles = createStyles((t) => ({
  keys: { flexDirection: 'row', flexWrap: 'wrap' },
  key: { width: `${100 / 3}%`, height: 48, alignItems: 'center', justifyContent: 'center' },
  digit: { ...font.figure, color: t.accent, fontVariant: ['tabular-nums'] },
}));
