import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { type Translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MenuButton } from '@/component/choice/MenuButton';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { now } from '@/network/clock/now';

export interface DateChoice {
  /** The last days; all of them when left out. */
  days?: number;
  /** They are counted from when they were chosen: the pages of a list belong together. */
  startTime?: number;
}

const day = 86_400_000;
const spans = [7, 30, 90, 365];

export const spanName = (st: Translate, days?: number) =>
  days === undefined ? st('journal_date_all') : st('journal_date_days', { days });

interface MenuProps {
  text: string;
  chosen: DateChoice;
  onChange: (choice: DateChoice) => void;
}

/** The title of a column with dates, by which one chooses from when on records are shown. */
export const DateMenu = ({ text, chosen: { days }, onChange }: MenuProps) => {
  const st = useStr();
  const choose = (id: string) =>
    onChange(id ? { days: Number(id), startTime: now() - Number(id) * day } : {});
  const open = () =>
    showChoice({
      title: st('fund_details_date'),
      items: [undefined, ...spans].map((count) => ({ id: String(count ?? ''), title: spanName(st, count) })),
      chosen: String(days ?? ''),
      onChoose: choose,
    });
  return <MenuButton text={text} onPress={open} style={columnMenu} />;
};

/** Its text begins where the column does. */
export const columnMenu = { marginStart: -10, backgroundColor: 'transparent' } as const;

/** Names what a list is narrowed to, and shows everything again. */
export const FilterSummary = ({ filters, onClear }: { filters: readonly string[]; onClear: () => void }) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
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

const styles = createStyles((t) => ({
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginBottom: 8,
    paddingStart: 12,
    borderRadius: 8,
    backgroundColor: t.bgSub,
  },
  filters: { flex: 1, ...font.label, color: t.secondary },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
