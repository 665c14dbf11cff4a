import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { DropDownView } from '@/component/choice/DropDownView';

interface Props {
  choices: number[];
  tickSize: number;
  setTickSize: (step: number) => void;
}

/** Chooses the price step of a book. */
export const PrecisionDropdown = ({ choices, tickSize, setTickSize }: Props) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary: color } = useTheme();
  const text = (step: number) => num(step, { subscriptZeros: true });
  return (
    <View>
      <DropDownView
        label={st('order_book_step', { step: num(tickSize) })}
        dropDownItems={choices.map((step) => ({
          key: String(step),
          title: text(step),
          onPress: () => setTickSize(step),
        }))}
      >
        <View style={style.box}>
          <Text style={style.text}>{text(tickSize)}</Text>
          <ChevronDown size={12} color={color} />
        </View>
      </DropDownView>
    </View>
  );
};

const styles = createStyles((t) => ({
  box: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  text: { ...font.label, fontVariant: ['tabular-nums'], color: t.secondary },
}));
