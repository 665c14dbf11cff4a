import { Text } from 'react-native';
import { map, type Observable } from 'rxjs';
import { useTranslators } from '@/base/texts/numbers';
import { $st as translate } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type RecordPage, toPage } from '@/bot/detail/records/recordPage';
import { useRecords } from '@/bot/detail/records/useRecords';
import { ParamsList } from '@/component/list/ParamsList';
import { RecordCard } from '@/component/list/RecordCard';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { isNewer } from '@/trade_api/bots/botPaths';
import { queryGridPositionRecordList, queryGridPositionRecordListV2 } from '@/trade_api/bots/botRecords';
import { GridAdjustPositionType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { RecordList, type RecordProps, recordRow } from './RecordList';

/** Something that was changed of a spot grid since its start. Amounts are decimal texts; below 0 they have left it. */
interface GridChange {
  type: string;
  /** Milliseconds. */
  time: number;
  /** At the end of a bot: 1 when its coins were sold. */
  invested: string;
  investCoin: string;
  baseAmount: string;
  quoteAmount: string;
  amount: string;
  error?: string;
}
const toChange = (record: Data): GridChange => {
  const amountOf = (name: string) => textOf(record[name]) ?? '0';
  return {
    type: textOf(record.type) ?? '',
    time: numberOf(record.create_time),
    invested: amountOf('invest_amount'),
    investCoin: textOf(record.invest_coin) ?? '',
    baseAmount: amountOf('base_amount'),
    quoteAmount: amountOf('quote_amount'),
    amount: amountOf('amount'),
    error: textOf(record.error),
  };
};

const gridChanges = (
  { id, orderType }: ExchangeOrder,
  next_page_token?: string,
): Observable<RecordPage<GridChange>> =>
  // The service that keeps a grid's settings tells their changes page by page.
  isNewer('gridSettings', orderType)
    ? queryGridPositionRecordListV2({ orderId: id, orderType, next_page_token }).pipe(map(toPage(toChange)))
    : queryGridPositionRecordList(id, orderType).pipe(map((list) => ({ records: list.map(toChange) })));

interface Shown {
  baseDisplay: string;
  quote: string;
  $num: (value: Numeric) => string;
}

/** What a change has come to, in words, where its figures don't say it. */
const gridChangeText = (change: GridChange, { baseDisplay, quote, $num }: Shown): string | undefined => {
  const money = new SafeDecimal(change.quoteAmount);
  const left = { base: baseDisplay, quote: $num(money.abs()) };
  if (change.type === GridAdjustPositionType.addPosition)
    return money.isNegative() ? translate('grid_position_add_position_des_1', left) : undefined;
  if (change.type === GridAdjustPositionType.close) {
    if (!new SafeDecimal(change.invested).equals(1)) return translate('grid_position_close_des_2');
    if (change.investCoin === BotOrderCloseModel.TO_USDT)
      return translate('grid_position_close_des_1', {
        amount: `${$num(change.baseAmount)} ${baseDisplay}`,
        base: `${$num(money)} ${quote}`,
      });
    return new SafeDecimal(change.amount).isZero()
      ? undefined
      : translate('grid_position_close_des_1_1', { amount: $num(change.amount), base: baseDisplay });
  }
  if (change.type !== GridAdjustPositionType.adjustParams) return undefined;
  if (change.error === 'per_volume_hit_amount_min')
    return translate('grid_position_adjust_params_error_per_volume_hit_amount_min');
  if (new SafeDecimal(change.invested).isZero() && new SafeDecimal(change.baseAmount).isZero())
    return translate('grid_position_adjust_params_des');
  return money.isNegative() ? translate('grid_adjust_des_1', left) : undefined;
};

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

const styles = createStyles((t) => ({
  text: { fontSize: 12, lineHeight: 16, color: t.secondary },
}));
