/*
 * Lists what has changed in a grid's investment and settings, one card per entry. Pages of entries
 * come from `gridChanges`, and `withClosing` then completes the loaded list with what the bot
 * itself tells about its end. Entries are therefore of two kinds, and `isClosingEntry` has to be
 * checked before the amounts or the error of a change are read.
 */
import { Text } from 'react-native';
import { type FormatNum, useNum } from '@/base/texts/numbers';
import { $st as translate, type Translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import {
  type GridChange,
  gridChanges,
  type GridHistoryEntry,
  isClosingEntry,
  withClosing,
} from '@/bot/detail/records/gridChanges';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { useRecords } from '@/bot/detail/records/useRecords';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridAdjustPositionType } from '@/bot/terms';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { gridChangeText } from './gridChangeText';
import { RecordList, type RecordProps, recordRow } from './RecordList';

const titles = {
  [GridAdjustPositionType.addPosition]: 'bot_records_added',
  [GridAdjustPositionType.adjustParams]: 'bot_records_adjusted',
  [GridAdjustPositionType.profitAutoReinvest]: 'bot_records_reinvested',
  [GridAdjustPositionType.close]: 'bot_records_closed',
} as const;
/**
 * Own keys only: with `in`, a type such as "toString" would count as known. The type guard also
 * lets `titleOf` index `titles` without a cast.
 */
const isKnown = (type: string): type is keyof typeof titles => Object.hasOwn(titles, type);
const titleOf = (entry: GridHistoryEntry): string => {
  const { type } = entry;
  // Withdrawals have the type of additions, and a negative amount.
  if (!isClosingEntry(entry) && type === GridAdjustPositionType.addPosition && Number(entry.invested) < 0)
    return translate('bot_records_taken_out');
  // Types without a title are shown as they are, so an unfamiliar change still appears in the
  // list.
  return isKnown(type) ? translate(titles[type]) : type;
};

/** Rows with the amounts of a change. Amounts of 0 are left out. */
const changedAmounts = (change: GridChange, bot: ExchangeOrder, st: Translate, num: FormatNum) => {
  const { invested, investCoin, baseAmount, quoteAmount } = change;
  // Returns an array so that an amount of 0 spreads to no row at all. The sign is always shown,
  // because amounts can be taken out as well as added.
  const amountRow = (title: string, amount: string, coin: string) =>
    new SafeDecimal(amount).isZero() ? [] : [{ title, value: readableAmount(num, amount, coin, 'always') }];
  // The grid's quote balance has changed by exactly the investment, so one row is enough. They differ if the investment has bought
  // coins, or was added in another coin and converted.
  const isSameAsInvested = new SafeDecimal(invested).equals(quoteAmount) && investCoin === bot.quote;
  // For example, an addition of 100 USDT that stays in the quote balance gives one row. If 40 of
  // it buys coins, the quote amount is 60, so there are three rows: invested, quote and coins.
  return [
    ...amountRow(st('bot_card_invested'), invested, coinName(investCoin || bot.quote)),
    ...(isSameAsInvested ? [] : amountRow(st('bot_records_quote'), quoteAmount, bot.quote)),
    ...amountRow(st('word_coins'), baseAmount, bot.baseDisplay),
  ];
};

const GridPositionItem = recordRow(({ bot, record }: RecordProps<GridHistoryEntry>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  // Undefined if there is nothing to describe in words; the card then has only its title, time and
  // amounts.
  const text = gridChangeText(record, { baseDisplay: bot.baseDisplay, quote: bot.quote, num });
  return (
    <RecordCard title={titleOf(record)} time={record.time}>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
      {/* The server also records changes that have failed. Their amounts weren't moved. */}
      {!isClosingEntry(record) && record.error === undefined && (
        <ParamsList data={changedAmounts(record, bot, st, num)} />
      )}
    </RecordCard>
  );
});

/**
 * Entries are identified by their content. Changes of the same type at the same time are told
 * apart by their amounts.
 */
const idOfEntry = ({ type, time, baseAmount, quoteAmount }: GridHistoryEntry) =>
  [time, type, baseAmount, quoteAmount].join('/');

/** Changes of a spot grid since its start. */
export const GridPositionRecordView = ({ bot, isVisible }: TabProps) => {
  const pages = useRecords({
    botId: bot.id,
    isVisible,
    name: ['changes'],
    queryFn: (token) => gridChanges(bot, token),
    idOf: idOfEntry,
  });
  // Applied to all loaded pages together and outside the query, so it follows the current `bot`
  // without another request. Before the first page arrives, the list stays undefined instead of
  // becoming an empty history.
  const listData = pages.listData && withClosing(pages.listData, bot);
  return <RecordList bot={bot} pages={{ ...pages, listData }} Row={GridPositionItem} />;
};

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
