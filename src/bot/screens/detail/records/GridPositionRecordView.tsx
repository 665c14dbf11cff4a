import { Text } from 'react-native';
import { useTranslators } from '@/base/texts/numbers';
import { createStyles, useStyle } from '@/base/theme/styles';
import type { TabProps } from '@/bot/detail/BotDetail';
import {
  getGridReinvestList,
  type GridChange,
  gridChanges,
  gridChangeText,
  type Reinvestment,
} from '@/bot/detail/records/changes';
import { useRecords } from '@/bot/detail/records/useRecords';
import { ParamsList } from '@/component/list/ParamsList';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { GridAdjustPositionType } from '@/trade_api/botTerms';
import { Gain } from './Gain';
import { RecordCard } from '@/component/list/RecordCard';
import { RecordList, type RecordProps, recordRow } from './RecordList';

const titles = {
  [GridAdjustPositionType.addPosition]: 'bot_records_added',
  [GridAdjustPositionType.adjustParams]: 'bot_records_adjusted',
  [GridAdjustPositionType.profitAutoReinvest]: 'bot_records_reinvested',
  [GridAdjustPositionType.close]: 'bot_records_closed',
} as const;
const isKnown = (type: string): type is keyof typeof titles => Object.hasOwn(titles, type);

const GridPositionItem = recordRow(({ bot, record }: RecordProps<GridChange>) => {
  const { $st, $num } = useTranslators();
  const style = useStyle(styles);
  const { type, time, baseAmount, quoteAmount, error } = record;
  const text = gridChangeText(record, { baseDisplay: bot.baseDisplay, quote: bot.quote, $num });
  const money = (title: string, amount: string, coin: string) =>
    new SafeDecimal(amount).isZero()
      ? []
      : [{ title, value: $num(amount, { precision: 8, sign: 'always', coin }) }];
  return (
    <RecordCard title={isKnown(type) ? $st(titles[type]) : type} time={time}>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
      {type !== GridAdjustPositionType.close && error === undefined && (
        <ParamsList
          data={[
            ...money($st('bot_records_quote'), quoteAmount, bot.quote),
            ...money($st('bot_records_base'), baseAmount, bot.baseDisplay),
          ]}
        />
      )}
    </RecordCard>
  );
});

const idOfChange = ({ type, time }: GridChange) => `${time}/${type}`;

/** What was changed of a spot grid since its start. */
export const GridPositionRecordView = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['changes'],
      ask: (token) => gridChanges(bot, token),
      idOf: idOfChange,
    })}
    Row={GridPositionItem}
  />
);

const ReinvestmentItem = recordRow(({ bot, record }: RecordProps<Reinvestment>) => {
  const { $st } = useTranslators();
  return (
    <RecordCard
      title={$st('bot_records_reinvested')}
      time={record.time}
      value={<Gain amount={record.amount} coin={bot.quote} />}
    />
  );
});
const idOfReinvestment = ({ time }: Reinvestment) => String(time);

/** The profit that a grid has put to work again. */
export const GridProfitReinvestView = ({ bot, isVisible }: TabProps) => (
  <RecordList
    bot={bot}
    pages={useRecords({
      botId: bot.id,
      isVisible,
      name: ['reinvestments'],
      ask: (token) => getGridReinvestList(bot, token),
      idOf: idOfReinvestment,
    })}
    Row={ReinvestmentItem}
  />
);

const styles = createStyles((t) => ({
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
