import { Text, View } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { TabProps } from '@/bot/detail/BotDetail';
import { countText, type Day, hasTradeProfit, ranAllDay, useDays } from '@/bot/detail/records/days';
import { areSettingsHidden } from '@/bot/published/publishedBot';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { ForwardArrow } from '@/component/icon/arrows';
import { openLazySheet } from '@/component/sheet/openLazySheet';
import { coinName } from '@/market/pair/coinName';
import { useDateFormatter } from '@/network/date/DateFormatter';
import { rateFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { ProfitAmount } from './ProfitAmount';
import { RecordList, type RecordProps, recordRow } from './RecordList';
import { StakedCoins } from './StakedCoins';

/** Rounds to 0.01%, but rates below 0.1% to 2 significant digits: wide grids earn thousandths of a percent a day. */
const dayRate = (rate: Numeric): SafeDecimal => {
  const exact = new SafeDecimal(rate);
  return exact.abs().lessThan(0.001) ? exact.toSignificantDigits(2) : exact.toDecimalPlaces(4);
};

const DayRow = recordRow(({ bot, record: day }: RecordProps<Day>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { secondary } = useTheme();
  const { month_day } = useDateFormatter();
  const { time, coin, profit, rate } = day;
  // Grids earn by trading, and show the rate of the day. Other bots receive payments, such as interest or funding, and show a
  // yearly rate. It is left out for their first and last day, as it would be too low.
  const earnsByTrading = hasTradeProfit(bot);
  const count = countText(bot, day);
  // The trades would reveal the settings, which the leader hides.
  const canOpen = !(bot.isPublished && areSettingsHidden(bot));
  return (
    <TouchableOpacity
      role={canOpen ? 'button' : 'none'}
      disabled={!canOpen}
      onPress={() => openLazySheet(() => import('./DaySheet'), { bot, day })}
      style={style.day}
    >
      <View style={style.labels}>
        <Text style={style.date}>{month_day(time)}</Text>
        {count !== undefined && <Text style={style.quiet}>{count}</Text>}
      </View>
      <View>
        <ProfitAmount amount={profit} coin={coinName(coin)} />
        {rate !== undefined && (earnsByTrading || ranAllDay(bot, day)) && (
          <Text style={[style.quiet, style.rate]}>
            {earnsByTrading
              ? num(dayRate(rate), { style: 'percent' })
              : st('bot_records_yearly', { rate: num(new SafeDecimal(rate).times(365), rateFormat) })}
          </Text>
        )}
      </View>
      {canOpen && <ForwardArrow size={16} color={secondary} />}
    </TouchableOpacity>
  );
});

/** Daily profits of a bot. Tapping one opens its trades or payments. */
export const Days = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useDays(bot, isVisible)}
    Row={DayRow}
    header={
      bot.orderType === ExchangeOrderType.enhanced_aip && !bot.isPublished ? (
        <StakedCoins bot={bot} />
      ) : undefined
    }
  />
);

const styles = createStyles((t) => ({
  day: {
    minHeight: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    padding: 16,
    borderBottomWidth: 1,
    borderColor: t.divider,
  },
  labels: { flex: 1, gap: 4 },
  date: { ...font.body, fontWeight: '600', color: t.accent, fontVariant: ['tabular-nums'] },
  quiet: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  rate: { textAlign: 'right' },
}));
