/*
 * Offers a set of filters as a grid of radio options in a sheet. The selection belongs to the
 * caller: the sheet only marks the current option and reports the one that is pressed. Options are
 * identified by their text ids, which serve as key, value and label at once, so they must be
 * unique within the list.
 */
import { Text, View } from 'react-native';
import { type PlainMessageId, useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetScrollView } from '@/component/sheet/SheetScrollView';
import { SheetTitle } from '@/component/sheet/SheetTitle';

export interface FilterChoice {
  /** Text ids of the options. */
  dataList: readonly PlainMessageId[];
  /** The selected option. */
  selectStr: PlainMessageId;
  /**
   * Also called when the current option is pressed again.
   */
  onSelectStrChange: (selected: PlainMessageId) => void;
}

/** Sheet for filtering US stock tokens. Selecting a filter closes it. */
export const FilterView = ({ dataList, selectStr, onSelectStrChange }: FilterChoice) => {
  const st = useStr();
  const style = useStyle(styles);
  return (
    <View style={style.sheet}>
      <SheetTitle title={st('us_stock_filter')} />
      <SheetScrollView contentContainerStyle={style.options}>
        {dataList.map((option) => {
          // If `selectStr` isn't in `dataList`, no option is marked.
          const isSelected = option === selectStr;
          return (
            <TouchableOpacity
              key={option}
              role="radio"
              aria-checked={isSelected}
              onPress={() => {
                // Closing comes first, so the sheet is already dismissed when the caller reacts to
                // the selection.
                appSheet.dismiss();
                onSelectStrChange(option);
              }}
              style={[style.option, isSelected && style.selected]}
            >
              <Text numberOfLines={2} style={[style.text, isSelected && style.selectedText]}>
                {st(option)}
              </Text>
            </TouchableOpacity>
          );
        })}
      </SheetScrollView>
    </View>
  );
};

/**
 * The options form two columns. In a content width of 368, two options of 48% and the gap take
 * about 361, and a third one wraps. `flexGrow` shares out the rest, so a single option in the last
 * line fills it.
 */
const styles = createStyles((t) => ({
  sheet: { flex: 1, backgroundColor: t.card },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingHorizontal: 16, paddingTop: 16 },
  option: {
    width: '48%',
    flexGrow: 1,
    height: 44,
    paddingHorizontal: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: corner.control,
    borderWidth: 1,
    borderColor: t.divider,
  },
  selected: { borderColor: t.accent },
  text: { ...font.label, textAlign: 'center', color: t.secondary },
  selectedText: { fontWeight: '600', color: t.accent },
}));
