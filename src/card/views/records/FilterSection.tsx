/*
 * Shows a titled group of radio buttons that wrap into rows of three. It keeps no selection
 * itself: a press hands the option's value to the parent, and the highlight moves once the parent
 * passes that value back. Pressing the selected option reports it again.
 */
import { Text, View } from 'react-native';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';

interface Props<Value> {
  title: string;
  /** The empty text stands for all. */
  options: readonly { label: string; value: Value }[];
  selectedValue: Value;
  onSelect: (value: Value) => void;
}

/** Choices of one kind, three in a row. */
export const FilterSection = <Value,>({ title, options, selectedValue, onSelect }: Props<Value>) => {
  const style = useStyle(styles);
  return (
    <View role="radiogroup" aria-label={title} style={style.section}>
      <Text style={style.title}>{title}</Text>
      <View style={style.chips}>
        {options.map(({ label, value }) => {
          // Compared by identity, so values that are objects have to be the same instances as in
          // `options`.
          const isSelected = value === selectedValue;
          // The key is the value as text, so 1 and '1' in one list would clash, as would an empty
          // value and 'all'.
          return (
            <View key={String(value) || 'all'} style={style.third}>
              <TouchableOpacity
                role="radio"
                aria-checked={isSelected}
                hitSlop={2}
                onPress={() => onSelect(value)}
                style={[style.chip, isSelected && style.selected]}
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
 * The negative margin cancels the outer padding of the first and last chip, which keeps them in
 * line with the title.
 */
const styles = createStyles((t) => ({
  section: { gap: 12 },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '500', color: t.accent },
  // Half of each gap belongs to the chips beside it.
  chips: { flexDirection: 'row', flexWrap: 'wrap', marginHorizontal: -4, rowGap: 8 },
  third: { width: `${100 / 3}%`, paddingHorizontal: 4 },
  chip: {
    minHeight: 40,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 4,
    borderRadius: 8,
    borderWidth: 0.5,
    borderColor: t.frame,
  },
  text: { fontSize: 13, lineHeight: 16, textAlign: 'center', color: t.accentSub },
  selected: { borderWidth: 1, borderColor: t.primary, backgroundColor: t.primaryL1 },
  selectedText: { color: t.link },
}));
