/*
 * Draws the title row above a coin's transactions, with titles that open the filters, and under it
 * a summary of the filters in force. It keeps no state of its own: the choice comes in as
 * `chosen`, and every menu hands a complete new choice to `onChange`, which replaces the old one.
 */
import { Text, View } from 'react-native';
import { useExchangeRate } from '@/base/currency/exchangeRate';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { type DateChoice, dateRangeName } from '@/component/choice/dateChoice';
import { MenuButton } from '@/component/choice/MenuButton';
import { showChoice } from '@/component/sheet/CheckItemSheet';
import { useCoinBizTypes } from '@/wallet/journal/coinBizTypes';
import { columns } from './CoinJournalItemView';
import { columnMenu, DateMenu, FilterSummary } from './dateFilter';

export interface JournalChoice extends DateChoice {
  /** Transaction types, separated by commas; empty for all. */
  type: string;
}

/**
 * Has neither `days` nor `startTime`, so passing it to `onChange` clears the date along with the
 * type.
 */
export const noJournalFilter: JournalChoice = { type: '' };

interface Props {
  chosen: JournalChoice;
  onChange: (choice: JournalChoice) => void;
  /** The rows contain the average cost. */
  hasCost: boolean;
}

/** Column titles of the journal, which open the filters. */
export const JournalFilter = ({ chosen, onChange, hasCost }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  const { currency } = useExchangeRate();
  const { bizTypes = [], nameOf } = useCoinBizTypes();
  const { type, days } = chosen;
  // Links can select several types, such as "init,deposit". Types with the same name are listed once.
  const typeNames = new Set(type.split(',').map(nameOf));
  // Splitting '' gives [''], one entry with no type behind it, so the names are used only if
  // `type` isn't empty. With 7 days and "init,deposit", the summary lists the name of the date
  // range and then the two type names.
  const filters = [...(days === undefined ? [] : [dateRangeName(st, days)]), ...(type ? typeNames : [])];
  const chooseType = () =>
    showChoice({
      title: st('type_title'),
      items: [{ id: '', title: st('journal_type_all') }, ...bizTypes],
      chosen: type,
      onChoose: (id) => onChange({ ...chosen, type: id }),
    });
  // The date menu's result is merged with `type` alone, not with `chosen`. A result without `days`
  // and `startTime` then removes the previous ones, where spreading `chosen` would keep them.
  return (
    <>
      <View style={style.columns}>
        <View style={style.date}>
          <DateMenu
            text={st('fund_details_date')}
            chosen={chosen}
            onChange={(dates) => onChange({ type, ...dates })}
          />
        </View>
        <View style={style.type}>
          <MenuButton text={st('type_title')} onPress={chooseType} style={columnMenu} />
        </View>
        <Text style={style.figures}>
          {hasCost
            ? `${st('trade_quantity')} / ${st('spot_coin_average_price')} (${currency})`
            : st('trade_quantity')}
        </Text>
      </View>
      <FilterSummary filters={filters} onClear={() => onChange(noJournalFilter)} />
    </>
  );
};

const styles = createStyles((t) => ({
  columns: { flexDirection: 'row', alignItems: 'center', gap: 12, marginHorizontal: 16, marginVertical: 8 },
  date: { ...columns.date, alignItems: 'flex-start' },
  type: { ...columns.type, alignItems: 'flex-start' },
  figures: { flex: 1, ...font.label, textAlign: 'right', color: t.secondary },
}));
