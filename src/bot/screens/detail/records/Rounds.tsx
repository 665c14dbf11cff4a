/*
 * Lists the rounds of a bot, each as a card that opens to show its duration, leverage and trades.
 * `Rounds` holds the selected coin and loads the matching pages, while the header takes its totals
 * from the bot itself. Rows are memoized and don't follow the price; only the profit of an
 * unfinished round does, through a small component of its own.
 */
import { useRecyclingState } from '@shopify/flash-list';
import ChevronDown from 'lucide-react-native/icons/chevron-down';
import ChevronUp from 'lucide-react-native/icons/chevron-up';
import { useState } from 'react';
import { Text, View } from 'react-native';
import { getOrderLastingTimeShortVersion } from '@/base/texts/lastingTime';
import { useNum } from '@/base/texts/numbers';
import { useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle, useTheme } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import {
  currentRoundProfit,
  listedRounds,
  relevantTrades,
  type Round,
  roundTotals,
} from '@/bot/detail/records/rounds';
import { useRecords } from '@/bot/detail/records/useRecords';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { TouchableOpacity } from '@/component/button/TouchableOpacity';
import { RecordCard } from '@/component/row/RecordCard';
import { ChoicePills } from '@/component/tabs/ChoicePills';
import { coinName } from '@/market/pair/coinName';
import { useLatestPrice } from '@/market/ticker/latestPrice';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { Balances } from './Balances';
import { ProfitAmount } from './ProfitAmount';
import { type RecordProps, RecordList, recordRow } from './RecordList';
import { RecordsHeader } from './RecordsHeader';
import { TradeLine } from './TradeLine';

/**
 * Combines the coin with the number of the round, so that rounds of different coins with the same
 * number stay distinct. `RoundRow` also uses it to notice that it shows another round.
 */
const idOf = ({ round, base }: Round) => `${base}/${round}`;

/** Duration of a round, and its leverage. */
const RoundDetails = ({ round }: { round: Round }) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { startTime, time: endTime, isFinished, leverage } = round;
  // The empty label omits "Running for" before the duration. `isRough` omits minutes from one day on.
  const duration = { isRunning: !isFinished, startTime, endTime, label: '', isRough: true };
  // Each row is a pair of title and value, and is left out if it has nothing to tell: the duration
  // without a start time, the leverage if it is missing or 1. The titles serve as keys, so they
  // must differ.
  const rows = [
    ...(startTime
      ? [[st('sc_order_position_duration'), getOrderLastingTimeShortVersion(duration).trim()]]
      : []),
    ...(leverage && leverage !== 1
      ? [[st('bot_leverage_title'), `${num(leverage, { precision: 2, rounding: 'half_up' })}x`]]
      : []),
  ];
  return rows.map(([title, value]) => (
    <View key={title} style={style.detailRow}>
      <Text style={style.detail}>{title}</Text>
      <Text style={style.detail}>{value}</Text>
    </View>
  ));
};

/**
 * Kept apart from `RoundRow` because it reads the live price with a hook. A new price then renders
 * just this amount, although the memoized row around it stays as it is, and finished rounds don't
 * read prices at all.
 */
const RunningProfit = ({ round }: { round: Round }) => {
  const { base, quote } = round;
  return <ProfitAmount amount={currentRoundProfit(round, useLatestPrice({ base, quote }))} coin={quote} />;
};

/** A round: one position from its opening to its closing. Tapping it shows its trades. */
const RoundRow = recordRow(({ record }: RecordProps<Round>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const theme = useTheme();
  // `investmentChange` is set if the investment was changed during the round. Its amount can be unknown.
  const { round, base, quote, time, profit, isFinished, investmentChange } = record;
  // The list reuses row components for other records while scrolling. With plain state, an opened
  // card would stay open for whichever round takes its place; here the state returns to closed
  // when the id changes, and an update of the same round keeps it.
  const [isOpen, setIsOpen] = useRecyclingState(false, [idOf(record)]);
  const Chevron = isOpen ? ChevronUp : ChevronDown;
  const coin = coinName(base);
  // Stays falsy if the amount is unknown, which selects the text without a number. The sign picks
  // between the other two texts and is then dropped: -50 reads as 50 taken out, 50 as 50 added.
  const amount = investmentChange?.amount && new SafeDecimal(investmentChange.amount);
  const changeText = amount
    ? st(amount.isNegative() ? 'bot_records_round_taken' : 'bot_records_round_added', {
        amount: readableAmount(num, amount.abs(), coinName(quote)),
      })
    : st('bot_records_round_changed');
  return (
    <TouchableOpacity role="button" aria-expanded={isOpen} onPress={() => setIsOpen(!isOpen)}>
      <RecordCard
        title={st(isFinished ? 'bot_records_round' : 'bot_records_round_running', { round, coin })}
        time={time}
        value={
          <View style={style.value}>
            {isFinished ? <ProfitAmount amount={profit} coin={quote} /> : <RunningProfit round={record} />}
            <Chevron size={16} color={theme.secondary} />
          </View>
        }
      >
        {investmentChange && <Text style={style.detail}>{changeText}</Text>}
        {isOpen && <RoundDetails round={record} />}
        {isOpen && relevantTrades(record).map((trade) => <TradeLine key={trade.id} trade={trade} />)}
      </RecordCard>
    </TouchableOpacity>
  );
});

/**
 * The totals come from the bot and not from the loaded rows, so they neither grow while scrolling
 * nor change when a coin is selected.
 */
const RoundsHeader = ({ bot }: { bot: ExchangeOrder }) => {
  const st = useStr();
  const num = useNum();
  const { profit, tradesInLastDay, count, roundsPerDay } = roundTotals(bot);
  // Figures that are undefined are removed below, whereas a count of 0 is still shown.
  const figures = [
    { title: st('bot_card_trades_day'), value: tradesInLastDay },
    { title: st('bot_card_rounds'), value: count },
    { title: st('grid_transaction_avg'), value: roundsPerDay },
  ];
  return (
    <RecordsHeader
      title={st('grid_transaction_detail_total')}
      note={st('grid_transaction_detail_fee_deduct')}
      total={<ProfitAmount amount={profit} coin={bot.quote} />}
      figures={figures.flatMap(({ title, value }) =>
        value === undefined ? [] : [{ title, value: num(value) }],
      )}
    >
      <Balances bot={bot} />
    </RecordsHeader>
  );
};

/** Rounds of a martingale or of a signal copy. With several coins, they can be filtered by coin. */
export const Rounds = ({ bot, isVisible }: TabProps) => {
  const st = useStr();
  const [selectedBase, setSelectedBase] = useState('');
  // Bots without several coins get an empty list here, and the pills appear only from two coins
  // on.
  const coins = bot.exchangeMTGOrder?.isMulti ? bot.exchangeMTGOrder.coins : [];
  // The selected coin is part of `name` as well as of the request, so that the records of one coin
  // are kept apart from those of another.
  const pages = useRecords({
    botId: bot.id,
    isVisible,
    name: ['rounds', selectedBase],
    queryFn: (token) => listedRounds(bot, token, selectedBase),
    idOf,
  });
  return (
    <View style={{ flex: 1 }}>
      {coins.length > 1 && (
        <ChoicePills
          choices={[
            { key: '', title: st('bot_records_all_coins') },
            ...coins.map(({ base, baseDisplay }) => ({ key: base, title: baseDisplay })),
          ]}
          chosen={selectedBase}
          onChoose={setSelectedBase}
        />
      )}
      <RecordList bot={bot} pages={pages} Row={RoundRow} header={<RoundsHeader bot={bot} />} />
    </View>
  );
};

/**
 * Digits of equal width keep the values in the opened card aligned.
 */
const styles = createStyles((t) => ({
  detail: { ...font.label, color: t.secondary, fontVariant: ['tabular-nums'] },
  value: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  detailRow: { flexDirection: 'row', justifyContent: 'space-between', gap: 16 },
}));
