import { Text } from 'react-native';
import { useNum } from '@/base/texts/numbers';
import { $st as translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type GridChange, gridChanges, withClosingEntry } from '@/bot/detail/records/gridChanges';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { useRecords } from '@/bot/detail/records/useRecords';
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
const isKnown = (type: string): type is keyof typeof titles => Object.hasOwn(titles, type);
const titleOf = ({ type, invested }: GridChange): string => {
  // Withdrawals have the type of additions, and a negative amount.
  if (type === GridAdjustPositionType.addPosition && Number(invested) < 0)
    return translate('bot_records_taken_out');
  return isKnown(type) ? translate(titles[type]) : type;
};

const GridPositionItem = recordRow(({ bot, record }: RecordProps<GridChange>) => {
  const st = useStr();
  const num = useNum();
  const style = useStyle(styles);
  const { type, time, invested, investCoin, baseAmount, quoteAmount, error } = record;
  const text = gridChangeText(record, { baseDisplay: bot.baseDisplay, quote: bot.quote, num });
  const amountRow = (title: string, amount: string, coin: string) =>
    new SafeDecimal(amount).isZero() ? [] : [{ title, value: readableAmount(num, amount, coin, 'always') }];
  // The server also records changes that have failed. Their amounts weren't moved.
  const hasFailed = error !== undefined;
  // The grid's quote balance has changed by exactly the investment, so one row is enough. They differ if the investment has bought
  // coins, or was added in another coin and converted.
  const isSameAsInvested = new SafeDecimal(invested).equals(quoteAmount) && investCoin === bot.quote;
  return (
    <RecordCard title={titleOf(record)} time={time}>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
      {type !== GridAdjustPositionType.close && !hasFailed && (
        <ParamsList
          data={[
            ...amountRow(st('bot_card_invested'), invested, coinName(investCoin || bot.quote)),
            ...(isSameAsInvested ? [] : amountRow(st('bot_records_quote'), quoteAmount, bot.quote)),
            ...amountRow(st('word_coins'), baseAmount, bot.baseDisplay),
          ]}
        />
      )}
    </RecordCard>
  );
});

const idOfChange = ({ type, time, baseAmount, quoteAmount }: GridChange) =>
  [time, type, baseAmount, quoteAmount].join('/');

/** Changes of a spot grid since its start. */
export const GridPositionRecordView = ({ bot, isVisible }: TabProps) => {
  const pages = useRecords({
    botId: bot.id,
    isVisible,
    name: ['changes'],
    queryFn: (token) => gridChanges(bot, token),
    idOf: idOfChange,
  });
  const listData = pages.listData && withClosingEntry(pages.listData, bot);
  return <RecordList bot={bot} pages={{ ...pages, listData }} Row={GridPositionItem} />;
};

const styles = createStyles((t) => ({
  text: { ...font.label, color: t.secondary },
}));
