/*
 * Lets the user set a whole-number leverage by typing, with a minus and a plus button, or with the
 * up and down arrow keys. The component keeps no value of its own: it derives the number from
 * `value` at each render, and passes changes through `setLeverage`, which applies the upper limit
 * before the caller hears of them. The caller must hand the new text back as `value`, as the next
 * step counts from there.
 */
import Minus from 'lucide-react-native/icons/minus';
import Plus from 'lucide-react-native/icons/plus';
import type { ComponentType, Ref } from 'react';
import { Text, type TextInput, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { LeftToRight } from '@/component/layout/LeftToRight';
import { ErrorText } from '@/component/text/ErrorText';
import { NumberInput } from './NumberInput';

interface StepProps {
  /**
   * Name for screen readers, as the button shows nothing but an icon.
   */
  name: string;
  Icon: ComponentType<{ size: number; color: string }>;
  disabled: boolean;
  onPress: () => void;
}

const StepButton = ({ name, Icon, disabled, onPress }: StepProps) => {
  const style = useStyle(styles);
  const { accent, secondarySub } = useTheme();
  return (
    <TouchableOpacity aria-label={name} disabled={disabled} onPress={onPress} style={style.step}>
      <Icon size={20} color={disabled ? secondarySub : accent} />
    </TouchableOpacity>
  );
};

interface Props {
  ref?: Ref<TextInput>;
  label: string;
  value: string;
  /**
   * Receives the text after the limit was applied, whether it was typed or comes from a button or
   * an arrow key.
   */
  onTextChanged: (leverage: string) => void;
  max?: number;
  /** Error text. */
  error?: string;
}

/**
 * A leverage field with buttons to change it. Higher values than `max` are replaced by it. An empty field and 0 are passed on: the
 * caller must not accept them.
 */
export const LeverageSelectInput = ({ ref, label, value, onTextChanged, max = 20, error }: Props) => {
  const style = useStyle(styles);
  const st = useStr();
  // An empty text gives 0, which disables the minus button, while the plus button leads to 1.
  const leverage = Number(value);
  // With a `max` of 20, a typed 25 is reported as 20. An empty text counts as 0 in the comparison
  // and passes unchanged, so the user can clear the field before typing a new number.
  const setLeverage = (next: string) => onTextChanged(Number(next) > max ? String(max) : next);
  // The lower limit of 1 holds for steps, not for typing. If `max` has fallen below the current
  // value, a step down lands on it: from 50 with a `max` of 20, 49 is reported as 20.
  const step = (by: 1 | -1) => setLeverage(String(Math.max(1, leverage + by)));
  return (
    <View style={style.column}>
      {/* Like the slider, the same in all languages: lower values are on the left. */}
      <LeftToRight style={style.row}>
        <StepButton name={st('input_less')} Icon={Minus} disabled={leverage <= 1} onPress={() => step(-1)} />
        <View style={style.box}>
          <NumberInput
            ref={ref}
            aria-label={label}
            aria-invalid={error !== undefined}
            precision={0}
            value={value}
            onTextChanged={setLeverage}
            onKeyPress={({ nativeEvent: { key } }) => {
              // The keys bypass the `disabled` state of the buttons, so the limits in `step` and
              // `setLeverage` have to stop them: at 20 of 20, another step up reports 20 again.
              if (key === 'ArrowUp') step(1);
              if (key === 'ArrowDown') step(-1);
            }}
            style={style.field}
            inputStyle={style.number}
          />
          <Text style={style.unit}>x</Text>
        </View>
        <StepButton name={st('input_more')} Icon={Plus} disabled={leverage >= max} onPress={() => step(1)} />
      </LeftToRight>
      <ErrorText style={style.error}>{error}</ErrorText>
    </View>
  );
};

/**
 * The box around the number has a fixed width, so the buttons stay in place under the finger while
 * the number of digits changes.
 */
const styles = createStyles((t) => ({
  column: { alignItems: 'center', gap: 4 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 16 },
  step: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    backgroundColor: t.fill,
  },
  box: { width: 128, height: 48, flexDirection: 'row', alignItems: 'center' },
  field: { width: 72, height: '100%', paddingHorizontal: 0, borderWidth: 0 },
  number: { fontSize: 28, fontWeight: '600', textAlign: 'right' },
  unit: { marginTop: 8, marginLeft: 4, ...font.large, color: t.secondary },
  error: { minHeight: 16, ...font.label, color: t.error, textAlign: 'center' },
}));
