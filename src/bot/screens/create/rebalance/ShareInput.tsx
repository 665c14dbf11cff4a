/*
 * Shows one share as an editable percentage between a minus and a plus button. It keeps no value
 * itself: buttons and field pass the new text to `onChange`, and the parent returns it as
 * `percent`.
 */
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import { View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { stepShare } from '@/bot/rebalance/shares';
import { PercentField } from '@/bot/screens/create/components/PercentField';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props {
  /** Name of the coin, or "Place 1" for the share of the coin that ranks first. */
  label: string;
  /**
   * Text as entered, so it can be empty while the user is typing.
   */
  percent: string;
  onChange: (percent: string) => void;
}

/** Percentage with buttons to increase and decrease it. */
export const ShareInput = ({ label, percent, onChange }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  const { accent } = useTheme();
  // The icons have no text, so the label tells screen readers both the direction and the coin.
  const button = (step: 1 | -1) => {
    const Icon = step === 1 ? Plus : Minus;
    return (
      <TouchableOpacity
        role="button"
        aria-label={st(step === 1 ? 'rebalance_more_of' : 'rebalance_less_of', { coin: label })}
        onPress={() => onChange(stepShare(percent, step))}
        style={style.button}
      >
        <Icon size={16} color={accent} />
      </TouchableOpacity>
    );
  };
  // The maximum of 100 concerns this share alone; whether all shares add up is up to the parent.
  // Steps of the buttons don't pass through the field, so their result depends on `stepShare`.
  return (
    <View style={style.row}>
      {button(-1)}
      <PercentField
        label={label}
        value={percent}
        onTextChanged={onChange}
        maxValue={100}
        style={style.field}
      />
      {button(1)}
    </View>
  );
};

const styles = createStyles(() => ({
  row: { flex: 1, flexDirection: 'row', alignItems: 'center' },
  field: { flex: 1 },
  button: { width: 36, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
