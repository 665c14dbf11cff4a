/*
 * Shows a titled radio group whose chips wrap after every third one. The selection belongs to the
 * caller: a press passes the chip's value to `onChoose`, and the highlight moves when `chosen`
 * comes back changed.
 */
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props<Value> {
  title: string;
  /**
   * Each `value` is also the React key, so it must be unique within the group.
   */
  options: readonly { label: string; value: Value }[];
  chosen: Value;
  onChoose: (value: Value) => void;
}

/** A group of options in rows of three, for filter sheets. */
export const ChoiceChips = <Value extends string | number>({
  title,
  options,
  chosen,
  onChoose,
}: Props<Value>) => {
  const style = useStyle(styles);
  return (
    <View role="radiogroup" aria-label={title} style={style.group}>
      <Text style={style.title}>{title}</Text>
      <View style={style.chips}>
        {options.map(({ label, value }) => {
          // Compared strictly: a `chosen` of '1' doesn't select an option with the value 1. If
          // nothing matches, no chip is highlighted. Pressing the selected chip calls `onChoose`
          // again.
          const isSelected = value === chosen;
          return (
            <View key={value} style={style.third}>
              <TouchableOpacity
                role="radio"
                aria-checked={isSelected}
                onPress={() => onChoose(value)}
                style={[style.chip, isSelected && style.chosen]}
              >
                <Text numberOfLines={2} style={[style.text, isSelected && style.selectedText]}>
                  {label}
                </Text>
              </TouchableOpacity>
            </View>
          );
        })}
      </View>
    </View>
  );
};

/**
 * In a group 300 wide, the negative margins make the row 308 wide. Each third is then about 102.7,
 * of which the padding leaves 94.7 for the chip: three chips and two gaps of 8 fill the 300
 * exactly.
 */
const styles = createStyles((t) => ({
  group: { gap: 12 },
  title: { ...font.body, fontWeight: '500', color: t.accent },
  // Half of each gap belongs to the adjacent chips.
  chips: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, rowGap: 8 },
  third: { width: `${100 / 3}%`, paddingHorizontal: 4 },
  chip: {
    minHeight: 44,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.divider,
  },
  text: { ...font.label, textAlign: 'center', color: t.accentSub },
  chosen: { borderColor: t.velkor, backgroundColor: t.primaryL1 },
  selectedText: { fontWeight: '500', color: t.link },
}));
