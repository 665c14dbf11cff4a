import { useState } from 'react';
import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { corner } from '@/base/theme/corner';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { SimpleDropDownSelector } from '@/component/choice/DropDownSelector';
import { ForwardArrow } from '@/component/icon/arrows';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { VolatileText } from '@/component/text/VolatileText';
import { type DayProfit, SupportProfitDay } from '@/earn/records/profitLine';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { balanceFormat, gainRounding } from '@/network/number/moneyFormat';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { BarGraph } from './BarGraph';

const periods = [
  SupportProfitDay.day7,
  SupportProfitDay.day30,
  SupportProfitDay.day90,
  SupportProfitDay.day180,
];

interface Props {
  title: string;
  /** Text below the chart. */
  note?: string;
  /** Coins that can be selected. */
  coins: readonly string[];
  /** The selected coin. Undefined while loading, and if there are no profits in any coin. */
  coin?: string;
  onCoin: (coin: string) => void;
  days: SupportProfitDay;
  onDays: (days: SupportProfitDay) => void;
  /** One point for each day. Undefined while loading, and after an error. */
  points?: readonly DayProfit[];
  /** State of the query that loads the points. */
  isLoading: boolean;
  error: unknown;
  refetch: () => unknown;
  /** Opens the details of a day. */
  showDay?: (timestamp: number) => void;
}

/** Chart of daily profits in one coin, with a choice of coin and period. */
export const ProfitGraphCard = (props: Props) => {
  const { title, coins, coin, onCoin, days, onDays, points = [], showDay } = props;
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { month_day } = useDateFormatter();
  // Stored by its date, as its index changes with the period.
  const [selectedTime, selectTime] = useState<number>();
  const selectedIndex = points.findIndex(({ timestamp }) => timestamp === selectedTime);
  // By default, selects the last day with a profit or loss.
  const index = selectedIndex < 0 ? points.findLastIndex(({ pnl }) => Boolean(pnl)) : selectedIndex;
  const day = points[index];
  const profitText = (profit: SafeDecimal) =>
    num(profit, {
      ...balanceFormat(profit, coin ?? ''),
      ...gainRounding,
      coin: SymbolDataProvider.getCoinDisplay(coin ?? ''),
    });
  // `NaN` if the profit of a day is unknown.
  const total = points.reduce((sum, { pnl }) => sum.plus(pnl), new SafeDecimal(0));
  /** Text in place of the chart if no day has a profit or loss. */
  const getEmptyText = () => {
    if (total.isNaN()) return '--';
    if (coin === undefined) return st('structured_profit_none');
    // The total above already shows 0 for this coin. Other coins can have a profit.
    return undefined;
  };
  const emptyText = getEmptyText();
  return (
    <View style={style.card}>
      <View style={style.head}>
        {coin === undefined ? (
          <Text style={style.title}>{title}</Text>
        ) : (
          <SimpleDropDownSelector
            label={st('word_coin')}
            options={coins.map((name) => ({ value: name, label: SymbolDataProvider.getCoinDisplay(name) }))}
            value={coin}
            onSelect={onCoin}
          />
        )}
        {coin !== undefined && (
          <View style={style.total}>
            <Text style={style.caption}>{title}</Text>
            {props.points && (
              <VolatileText value={total.toNumber()} style={style.figure}>
                {profitText(total)}
              </VolatileText>
            )}
          </View>
        )}
      </View>
      {!props.points && <PageLoadingOrError query={props} />}
      {props.points && !day && emptyText !== undefined && <Text style={style.none}>{emptyText}</Text>}
      {day && (
        <>
          <BarGraph
            label={title}
            values={points.map(({ pnl }) => pnl)}
            chosen={index}
            onChoose={(newIndex) => selectTime(points[newIndex]?.timestamp)}
          />
          <TouchableOpacity
            role={showDay && 'button'}
            disabled={!showDay}
            onPress={() => showDay?.(day.timestamp)}
            style={style.day}
          >
            <Text style={style.caption}>{`${month_day(day.timestamp)} (UTC)`}</Text>
            <VolatileText value={day.pnl} style={style.dayProfit}>
              {profitText(new SafeDecimal(day.pnl))}
            </VolatileText>
            {showDay && <ForwardArrow size={16} color={secondary} />}
          </TouchableOpacity>
        </>
      )}
      {props.note !== undefined && <Text style={style.caption}>{props.note}</Text>}
      <ChoicePills
        choices={periods.map((period) => ({
          key: String(period),
          title: st('structured_profit_days', { days: period }),
        }))}
        chosen={String(days)}
        onChoose={(key) => onDays(periods.find((period) => String(period) === key) ?? days)}
        style={style.periods}
      />
    </View>
  );
};

const styles = createStyles((t) => ({
  card: { padding: 16, gap: 8, borderRadius: corner.card, borderWidth: 1, borderColor: t.divider },
  head: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
  title: { ...font.large, fontWeight: '600', color: t.accent },
  total: { flexShrink: 1, alignItems: 'flex-end' },
  caption: { ...font.label, color: t.secondary },
  figure: { ...font.large, fontWeight: '600', fontVariant: ['tabular-nums'] },
  none: { paddingVertical: 48, ...font.body, textAlign: 'center', color: t.secondary },
  day: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  dayProfit: { flex: 1, textAlign: 'right', ...font.body, fontVariant: ['tabular-nums'] },
  // Removes the margin of the pills, as the card has one already.
  periods: { marginHorizontal: -16 },
}));
