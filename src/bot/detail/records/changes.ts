/*
 * Loads what was changed or reinvested in a grid, and puts some of the changes into words. The two
 * list functions turn raw server records into typed ones, page by page where the query supports
 * it. `gridChangeText` then explains a single change, relying on the defaults that `toChange` has
 * filled in.
 */
import { map, type Observable } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel, ExchangeOrderType } from '@/base/trade/orderTypes';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import {
  queryGridPositionRecordList,
  queryGridPositionRecordListV2,
  queryGridReinvestList,
} from '@/trade_api/bots/botRecords';
import { GridAdjustPositionType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { type Data, numberOf, textOf } from '@/trade_api/orders/fields';
import { given } from '@/trade_api/requests';
import { type RecordPage, toPage } from './recordPage';

type Bot = Pick<ExchangeOrder, 'id' | 'orderType'>;

/** Something that was changed of a spot grid since its start. Amounts are decimal texts; below 0 they have left it. */
export interface GridChange {
  type: string;
  /** Milliseconds. */
  time: number;
  /** At the end of a bot: 1 when its coins were sold. */
  invested: string;
  /**
   * At the end of a bot, this is compared with a `BotOrderCloseModel`, so it then tells how the
   * bot was closed.
   */
  investCoin: string;
  baseAmount: string;
  quoteAmount: string;
  amount: string;
  error?: string;
}
/**
 * Missing amounts become '0', so that `gridChangeText` can calculate without checking for them.
 * Afterwards, they can't be told from real zeros. Only `error` stays undefined.
 */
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

/**
 * Only `gridV5` is loaded by page. For other types, the token is ignored, and the whole list is
 * returned as one page without a further token.
 */
export const gridChanges = (
  { id, orderType }: Bot,
  next_page_token?: string,
): Observable<RecordPage<GridChange>> =>
  orderType === ExchangeOrderType.gridV5
    ? queryGridPositionRecordListV2({ orderId: id, orderType, next_page_token }).pipe(map(toPage(toChange)))
    : queryGridPositionRecordList(id, orderType).pipe(map((list) => ({ records: list.map(toChange) })));

interface Shown {
  baseDisplay: string;
  quote: string;
  $num: (value: Numeric) => string;
}

/** What a change has come to, in words, where its figures don't say it. */
export const gridChangeText = (
  change: GridChange,
  { baseDisplay, quote, $num }: Shown,
): string | undefined => {
  // Keeps its sign, which tells whether money has left the grid. The texts get the amount without
  // it: '-12.5' is shown as 12.5.
  const money = new SafeDecimal(change.quoteAmount);
  const left = { base: baseDisplay, quote: $num(money.abs()) };
  if (change.type === GridAdjustPositionType.addPosition)
    return money.isNegative() ? $st('grid_position_add_position_des_1', left) : undefined;
  if (change.type === GridAdjustPositionType.close) {
    // Has to come first, as the texts below are about sold coins. A record without `invest_amount`
    // also ends here, because its '0' isn't 1.
    if (!new SafeDecimal(change.invested).equals(1)) return $st('grid_position_close_des_2');
    if (change.investCoin === BotOrderCloseModel.TO_USDT)
      return $st('grid_position_close_des_1', {
        amount: `${$num(change.baseAmount)} ${baseDisplay}`,
        base: `${$num(money)} ${quote}`,
      });
    return new SafeDecimal(change.amount).isZero()
      ? undefined
      : $st('grid_position_close_des_1_1', { amount: $num(change.amount), base: baseDisplay });
  }
  if (change.type !== GridAdjustPositionType.adjustParams) return undefined;
  // Checked before the zeros below, as a failed change may have moved nothing either, and its
  // reason would then be lost.
  if (change.error === 'per_volume_hit_amount_min')
    return $st('grid_position_adjust_params_error_per_volume_hit_amount_min');
  // Both have to be zero. If only one is, the sign of the quote amount decides below.
  if (new SafeDecimal(change.invested).isZero() && new SafeDecimal(change.baseAmount).isZero())
    return $st('grid_position_adjust_params_des');
  return money.isNegative() ? $st('grid_adjust_des_1', left) : undefined;
};

/** Profit that a grid has put to work again. */
export interface Reinvestment {
  time: number;
  amount: string;
}
/**
 * `quote_investment` is only used if `invest_amount` is null or missing; a zero there is kept.
 * Without either, the amount is '0'.
 */
export const getGridReinvestList = (
  { id, orderType }: Bot,
  page_token?: string,
): Observable<RecordPage<Reinvestment>> =>
  queryGridReinvestList({ orderId: id, orderType, ...given({ page_token }) }).pipe(
    map(
      toPage((record) => ({
        time: numberOf(record.create_time),
        amount: textOf(record.invest_amount ?? record.quote_investment) ?? '0',
      })),
    ),
  );
