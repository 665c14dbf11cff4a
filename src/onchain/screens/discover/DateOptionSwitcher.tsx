/*
 * A row of radio buttons is drawn from `source`, and a tap hands the option to `onSelect`. The
 * selection isn't kept here: the parent has to pass it back as `selected`.
 */
import { Text, View } from 'react-native';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

/**
 * `Type` ties the options to the callback, so a parent with a union of periods gets that union
 * back and not a plain string.
 */
interface Props<Type extends string> {
  /** Periods, displayed as they are: "7D" for seven days. */
  source: readonly { type: Type }[];
  /**
   * Compared by `type`, not by identity, so a new object in each render is fine. Without it, no
   * option is checked.
   */
  selected?: { type: Type };
  disable?: boolean;
  /**
   * Also called for a tap on the option that is already selected.
   */
  onSelect: (option: { type: Type }) => void;
}

/** Selects the period of small charts. */
export const DateOptionSwitcher = <Type extends string>(props: Props<Type>) => {
  const { source, selected, disable = false, onSelect } = props;
  const style = useStyle(styles);
  return (
    <View role="radiogroup" style={style.row}>
      {source.map((option) => (
        <TouchableOpacity
          key={option.type}
          role="radio"
          aria-checked={option.type === selected?.type}
          disabled={disable}
          hitSlop={{ top: 10, bottom: 10 }}
          onPress={() => onSelect(option)}
          style={[style.option, option.type === selected?.type && style.selected]}
        >
          <Text maxFontSizeMultiplier={1.2} style={style.text}>
            {option.type}
          </Text>
        </TouchableOpacity>
      ))}
    </View>
  );
};

/**
 * With `hitSlop`, the height of 24 grows to a touch area of 10 + 24 + 10 = 44. The fixed height is
 * also why the text limits its scaling. The radius of 12 is half the height and gives round ends.
 */
const styles = createStyles((t) => ({
  row: { flexDirection: 'row' },
  option: {
    minWidth: 36,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 6,
    borderRadius: 12,
  },
  selected: { backgroundColor: t.divider },
  text: { ...font.label, color: t.accent, fontVariant: ['tabular-nums'] },
}));
