/*
 * Provides the parts that the journal lists share for filtering: a column title that opens the
 * choice of a date, and a line that names the active filters and clears them. Neither keeps state.
 * The list's owner passes in the current choice and receives the new one through a callback.
 */
import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { chooseDate, type DateChoice } from '@/component/choice/dateChoice';
import { MenuButton } from '@/component/choice/MenuButton';

interface MenuProps {
  text: string;
  chosen: DateChoice;
  onChange: (choice: DateChoice) => void;
}

/** Column title that opens a filter by date. */
export const DateMenu = ({ text, chosen, onChange }: MenuProps) => (
  <MenuButton text={text} onPress={() => chooseDate(chosen, onChange)} style={columnMenu} />
);

/** Aligns the text of the button with its column. */
export const columnMenu = { marginStart: -10, backgroundColor: 'transparent' } as const;

/** Active filters, with a button to clear them. */
export const FilterSummary = ({ filters, onClear }: { filters: readonly string[]; onClear: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  // Without filters nothing is drawn, so the line takes no space and its margin doesn't remain.
  if (!filters.length) return undefined;
  return (
    <View style={style.summary}>
      <Text style={style.filters}>{st('journal_filtered', { filters: filters.join(', ') })}</Text>
      <TouchableOpacity aria-label={st('journal_filter_clear')} onPress={onClear} style={style.clear}>
        <X size={16} color={secondary} />
      </TouchableOpacity>
    </View>
  );
};

/**
 * The icon measures only 16, so `clear` gives it a touch area of 44 by 44. `filters` takes the
 * remaining width, and long summaries wrap beside the button.
 */
const styles = createStyles((t) => ({
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginBottom: 8,
    paddingStart: 12,
    borderRadius: corner.control,
    backgroundColor: t.bgSub,
  },
  filters: { flex: 1, ...font.label, color: t.secondary },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
