import { Text } from 'react-native';
import { type FormatNum, useNum } from '@/base/texts/numbers';
import { $st as translate, useStr } from '@/base/texts/translate';
import { font } from '@/base/theme/font';
import { createStyles, useStyle } from '@/base/theme/styles';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { TabProps } from '@/bot/detail/BotDetail';
import { type GridChange, gridChanges, withClosingEntry } from '@/bot/detail/records/gridChanges';
import { readableAmount } from '@/bot/detail/records/readableAmounts';
import { useRecords } from '@/bot/detail/records/useRecords';
import { GridAdjustPositionType } from '@/bot/terms';
import { ParamsList } from '@/component/row/ParamsList';
import { RecordCard } from '@/component/row/RecordCard';
import { coinName } from '@/market/pair/coinName';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { RecordList, type RecordProps, recordRow } from './RecordList';

interface DisplayOptions {
  baseDisplay: string;
  quote: string;
  num: FormatNum;
}

/** Balance of a closed grid at its end, and whether its coins were sold. Undefined if it held nothing. */
const closedGridText = (
  { baseAmount, quoteAmount, investCoin }: GridChange,
  { baseDisplay, quote, num }: DisplayOptions,
) => {
  // Closings have a `BotOrderCloseModel` as `investCoin`.
  const isSold = investCoin !== BotOrderCloseModel.NOT_SELL;
  const coin = investCoin === BotOrderCloseModel.TO_USDT ? 'USDT' : quote;
  const amounts = [
    [baseAmount, baseDisplay],
    [quoteAmount, quote],
  ].filter(([amount]) => Number(amount) > 0);
  if (!amounts.length) return undefined;
  const balanceText = amounts
    .map(([amount = '', name = '']) => readableAmount(num, amount, name))
    .join(' + ');
  const hasOthers = amounts.some(([, name]) => name !== coin);
  return translate(isSold && hasOthers ? 'bot_records_end_sold' : 'bot_records_end_kept', {
    held: balanceText,
    coin,
  });
};

/** Explains the closing of an older grid, as the server records it. Undefined if there is nothing to explain. */
const olderClosingText = (change: GridChange, { baseDisplay, quote, num }: DisplayOptions) => {
  const quoteChange = new SafeDecimal(change.quoteAmount);
  const areAmountsKnown = !quoteChange.plus(change.baseAmount).isNaN();
  // For closings, `invested` is 1 if the coins were sold. Otherwise, the text names no amounts.
  const areCoinsSold = new SafeDecimal(change.invested).equals(1);
  if (!areAmountsKnown || !areCoinsSold) return translate('grid_position_close_des_2');
  if (change.investCoin === BotOrderCloseModel.TO_USDT)
    // Despite its name, `base` is the amount of the quote coin in this text.
    return translate('grid_position_close_des_1', {
      amount: `${num(change.baseAmount)} ${baseDisplay}`,
      base: readableAmount(num, quoteChange, quote),
    });
  // Here, `amount` is the number of base coins that the user got.
  return new SafeDecimal(change.amount).isZero()
    ? undefined
    : translate('grid_position_close_des_1_1', { amount: num(change.amount), base: baseDisplay });
};

/** Explains a change. Undefined if the amounts on its card are enough. */
export const gridChangeText = (change: GridChange, options: DisplayOptions): string | undefined => {
  const { baseDisplay, quote, num } = options;
  const quoteChange = new SafeDecimal(change.quoteAmount);
  const values = { base: baseDisplay, quote: readableAmount(num, quoteChange, quote, 'never') };
  // The server also records changes that have failed.
  if (change.error !== undefined && change.type !== GridAdjustPositionType.close)
    return translate(
      change.error === 'per_volume_hit_amount_min'
        ? 'grid_position_adjust_params_error_per_volume_hit_amount_min'
        : 'grid_futures_record_failed',
    );
  if (change.type === GridAdjustPositionType.addPosition)
    // Added money can buy coins immediately.
    return quoteChange.isNegative() && new SafeDecimal(change.baseAmount).greaterThan(0)
      ? translate('grid_position_add_position_des_1', values)
      : undefined;
  // The closing that `withClosingEntry` has added, with the grid's whole balance. Older grids have the server's one.
  if (change.isWhole) return closedGridText(change, options);
  if (change.type === GridAdjustPositionType.close) return olderClosingText(change, options);
  if (change.type !== GridAdjustPositionType.adjustParams) return undefined;
  // The grid's own coins were enough for the new settings, so nothing was traded.
  if (new SafeDecimal(change.invested).isZero() && new SafeDecimal(change.baseAmount).isZero())
    return translate('grid_position_adjust_params_des');
  // A negative amount was spent on coins that the new settings require.
  return quoteChange.isNegative() ? translate('grid_adjust_des_1', values) : undefined;
};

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
  // False if the investment has bought coins, or was added in another coin and converted.
  const isUnconverted = new SafeDecimal(invested).equals(quoteAmount) && investCoin === bot.quote;
  return (
    <RecordCard title={titleOf(record)} time={time}>
      {text !== undefined && <Text style={style.text}>{text}</Text>}
      {type !== GridAdjustPositionType.close && error === undefined && (
        <ParamsList
          data={[
            ...amountRow(st('bot_card_invested'), invested, coinName(investCoin || bot.quote)),
            ...(isUnconverted ? [] : amountRow(st('bot_records_quote'), quoteAmount, bot.quote)),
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
