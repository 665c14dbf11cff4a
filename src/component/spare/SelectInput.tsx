// Spare: not used by any page at present.

import ChevronDown from 'lucide-react-native/icons/chevron-down';
import { Text, View } from 'react-native';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { type SnapPoint, appSheet } from '@/component/sheet/appSheet';
import { SingleChooseSheet } from '@/component/sheet/SingleChooseSheet';

interface Option {
  /**
   * Must be unique: it identifies the row for React, and is compared with `value` to find the
   * selected option.
   */
  key: string;
  title: string;
  /**
   * The line is only left out for undefined. An empty string still renders an empty line.
   */
  desc?: string;
}

interface Props {
  options: Option[];
  onSelect: (key: string) => void;
  sheetTitle: string;
  /**
   * Key of the selected option. If it is missing or matches no option, the field shows no title
   * and no row is checked.
   */
  value?: string;
  /** Height of the sheet. Only the first one is used. */
  snapPoints: SnapPoint[];
}

/**
 * One radio button in the sheet. It is a component of its own because it calls a hook, which must
 * not happen inside the `map` callback below.
 */
const OptionRow = ({
  option,
  isSelected,
  onPress,
}: {
  option: Option;
  isSelected: boolean;
  onPress: () => void;
}) => {
  const style = useStyle(styles);
  return (
    <TouchableOpacity
      role="radio"
      aria-checked={isSelected}
      onPress={onPress}
      style={[style.choice, isSelected && style.chosen]}
    >
      <Text style={style.title}>{option.title}</Text>
      {option.desc !== undefined && <Text style={style.desc}>{option.desc}</Text>}
    </TouchableOpacity>
  );
};

/** A field whose value is selected in a sheet. */
export const SelectInput = ({ options, onSelect, sheetTitle, value, snapPoints }: Props) => {
  const style = useStyle(styles);
  const { accent } = useTheme();
  // The caller is told first, then the sheet closes. Nothing compares the key with `value`, so
  // choosing the current option again is reported too.
  const select = (key: string) => {
    onSelect(key);
    appSheet.dismiss();
  };
  // The content is created at the moment of the press. An open sheet thus keeps the options, the
  // `value` and the `onSelect` of that render, and picks up changed ones when it is opened again.
  const open = () =>
    appSheet.push({
      snapPoints,
      content: (
        <SingleChooseSheet
          title={sheetTitle}
          onClose={() => appSheet.dismiss()}
          data={
            <View role="radiogroup" style={style.choices}>
              {options.map((option) => (
                <OptionRow
                  key={option.key}
                  option={option}
                  isSelected={option.key === value}
                  onPress={() => select(option.key)}
                />
              ))}
            </View>
          }
        />
      ),
    });
  // The title also goes into the accessible name, for example "Spacing: Geometric". Without a
  // title, `filter(Boolean)` drops it together with the colon, which leaves "Spacing".
  const selectedTitle = options.find(({ key }) => key === value)?.title;
  return (
    <TouchableOpacity
      role="combobox"
      aria-label={[sheetTitle, selectedTitle].filter(Boolean).join(': ')}
      aria-expanded={false}
      onPress={open}
      style={style.field}
    >
      <Text numberOfLines={1} style={style.value}>
        {selectedTitle}
      </Text>
      <ChevronDown size={16} color={accent} />
    </TouchableOpacity>
  );
};

/**
 * `flexShrink` in `value` makes a long title give way to the icon, and `numberOfLines` then cuts
 * it off.
 */
const styles = createStyles((t) => ({
  field: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 12,
    borderRadius: corner.control,
    borderWidth: 0.5,
    borderColor: t.secondarySub,
  },
  value: { flexShrink: 1, ...font.label, color: t.accent },
  choices: { gap: 8 },
  choice: { padding: 12, gap: 4, borderRadius: corner.control, borderWidth: 1, borderColor: t.divider },
  chosen: { borderColor: t.velkor },
  title: { fontSize: 14, fontWeight: '600', color: t.accent },
  desc: { ...font.label, color: t.secondary },
}));
