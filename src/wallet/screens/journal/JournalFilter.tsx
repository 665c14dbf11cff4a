import X from 'lucide-react-native/icons/x';
import { Text, View } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { MenuButton } from '@/component/choice/MenuButton';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useCoinBizTypes } from '../../journal/coinBizTypes';
import { columns } from './CoinJournalItemView';

export interface JournalChoice {
  /** The kinds of business, joined by commas; empty for all. */
  type: string;
  /** The last days; all of them when left out. */
  days?: number;
}

export const everything: JournalChoice = { type: '' };
const spans = [7, 30, 90, 365];

interface Props {
  chosen: JournalChoice;
  onChange: (choice: JournalChoice) => void;
}

/** The head of the journal's columns, with the ways to choose what it shows. */
export const JournalFilter = ({ chosen, onChange }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { currency } = useExchangeRate();
  const { bizTypes = [] } = useCoinBizTypes();
  const { type, days } = chosen;
  const spanName = (count?: number) =>
    count === undefined ? st('journal_date_all') : st('journal_date_days', { days: count });
  const typeNames = type.split(',').map((id) => bizTypes.find((known) => known.id === id)?.title ?? id);
  const filters = [...(days === undefined ? [] : [spanName(days)]), ...(type ? typeNames : [])];
  const chooseDays = () =>
    showChoice({
      title: st('fund_details_date'),
      items: [undefined, ...spans].map((count) => ({ id: String(count ?? ''), title: spanName(count) })),
      chosen: String(days ?? ''),
      onChoose: (id) => onChange({ ...chosen, days: Number(id) || undefined }),
    });
  const chooseType = () =>
    showChoice({
      title: st('type_title'),
      items: [{ id: '', title: st('journal_type_all') }, ...bizTypes],
      chosen: type,
      onChoose: (id) => onChange({ ...chosen, type: id }),
    });
  return (
    <>
      <View style={style.columns}>
        <View style={style.date}>
          <MenuButton text={st('fund_details_date')} onPress={chooseDays} style={style.menu} />
        </View>
        <View style={style.type}>
          <MenuButton text={st('type_title')} onPress={chooseType} style={style.menu} />
        </View>
        <Text style={style.figures}>
          {`${st('trade_quantity')} / ${st('spot_coin_average_price')} (${currency})`}
        </Text>
      </View>
      {filters.length > 0 && (
        <View style={style.summary}>
          <Text style={style.filters}>{st('journal_filtered', { filters: filters.join(', ') })}</Text>
          <TouchableOpacity
            aria-label={st('journal_filter_clear')}
            onPress={() => onChange(everything)}
            style={style.clear}
          >
            <X size={16} color={secondary} />
          </TouchableOpacity>
        </View>
      )}
    </>
  );
};

const styles = createStyles((t) => ({
  columns: { flexDirection: 'row', alignItems: 'center', gap: 12, marginHorizontal: 16, marginVertical: 8 },
  date: { ...columns.date, alignItems: 'flex-start' },
  type: { ...columns.type, alignItems: 'flex-start' },
  menu: { marginStart: -10, backgroundColor: 'transparent' },
  figures: { flex: 1, fontSize: 12, lineHeight: 16, textAlign: 'right', color: t.secondary },
  summary: {
    flexDirection: 'row',
    alignItems: 'center',
    marginHorizontal: 16,
    marginBottom: 8,
    paddingStart: 12,
    borderRadius: 8,
    backgroundColor: t.bgSub,
  },
  filters: { flex: 1, fontSize: 12, lineHeight: 16, color: t.secondary },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
