/*
 * Turns what happened to a futures grid into titled, ready-to-show texts. An adjustment becomes a
 * list of rows, which shrinks to a single row with the reason if it failed. A funding payment,
 * loan fee or margin transfer becomes one row that also carries its direction and date. The
 * functions share no state: each takes its record and the number writer as arguments, and only
 * adjustments need the bot, for its pair, mode and trend.
 */
import { $st } from '@/base/texts/translate';
import { ExchangeOrderType, GridFuturesTrend } from '@/base/trade/orderTypes';
import { GridFuturesMode } from '@/market/catalogue/GridFuturesMode';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { parsePriceForMode } from '@/market/coinMargined/parsePriceForMode';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { WriteNumber } from '@/base/texts/numbers';
import { AdjustParamsType } from '../terms';
import type { AdjustRecord, Income, TransferRecord } from './recordLists';

interface Row {
  title: string;
  value: string;
}

/** What one change of a futures grid has come to. One that failed has moved nothing. */
export const adjustRecordRows = (bot: ExchangeOrder, record: AdjustRecord, $num: WriteNumber): Row[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const pair = SymbolDataProvider.getSymbol(bot.base, bot.quote);
  // Without grid data, mode and trend are undefined, so the grid counts as not inverted and the
  // traded pair is also the shown one.
  const { mode, symbolForUI: shownPair = pair, trend } = grid ?? {};
  const isInverted = mode === GridFuturesMode.coin_m;
  const quote = pair?.quoteDisplay ?? bot.quote;
  const isPart = record.type === AdjustParamsType.partial_liquidation;
  // A partial liquidation shares the closing titles but keeps its investment row and has no
  // average price. A full close is the reverse.
  const isClosing = isPart || record.type === AdjustParamsType.close;
  if (record.status !== 'success')
    return [{ title: $st('grid_futures_record_failed'), value: record.reason || '--' }];
  const money = (amount: string) => $num(amount, { precision: pair?.precisionCost ?? 8, coin: quote });
  // On a coin-margined grid the shown pair is the traded one turned over, so the size changes sign
  // along with the price: 5 is written as -5.
  const size = new SafeDecimal(record.base_amount).times(isInverted ? -1 : 1);
  const price = isInverted ? parsePriceForMode(record.avg_price, shownPair, mode) : record.avg_price;
  // The order here is the order on screen, and false marks a row that doesn't apply. Opening a
  // neutral grid with no extra margin leaves two rows: investment and size.
  const rows: (Row | false)[] = [
    record.type !== AdjustParamsType.close && {
      title: $st('grid_futures_real_invest'),
      value: money(record.quote_investment),
    },
    !new SafeDecimal(record.extra_margin).isZero() && {
      title: $st('grid_futures_dynamic_margin'),
      value: money(record.extra_margin),
    },
    {
      title: isClosing
        ? $st('close_position_quantity')
        : $st(isInverted ? 'grid_futures_coin_mode_open_volume' : 'trade_open_position_amount'),
      value: $num(size, { precision: pair?.amount ?? 8, coin: pair?.baseDisplay ?? bot.baseDisplay }),
    },
    // One without a direction opens with nothing.
    !isPart &&
      !(record.type === AdjustParamsType.open && trend === GridFuturesTrend.no_trend) && {
        title: $st(isClosing ? 'close_position_avg_price' : 'trade_open_position_agv_price'),
        value: $num(price, { precision: shownPair?.precision ?? 8, coin: shownPair?.quoteDisplay ?? quote }),
      },
  ];
  // Comparing with false, unlike filter(Boolean), lets TypeScript narrow the result to Row[].
  return rows.filter((row) => row !== false);
};

export interface RecordRow extends Row {
  /** Money that has come in. */
  direction: boolean;
  /** Milliseconds. */
  date: number;
}

/**
 * Smart trades already count in milliseconds, the others in seconds, so 5 becomes 5000. An omitted
 * orderType is treated as seconds.
 */
const timeOf = ({ timestamp }: Income, orderType?: string) =>
  orderType === ExchangeOrderType.futures_smart_trade ? timestamp : timestamp * 1000;

/** What holding a position has earned or cost. */
export const useFormatFundingRecord = (income: Income, $num: WriteNumber, orderType?: string): RecordRow => {
  // The direction is read from the minus in the text, so "0" counts as revenue.
  const direction = !income.amount.includes('-');
  return {
    direction,
    title: $st(direction ? 'grid_futures_funding_revenue' : 'grid_futures_funding_cost'),
    value: $num(income.amount, {
      precision: 8,
      rounding: 'floor',
      sign: 'always',
      pad: true,
      coin: income.coin,
    }),
    date: timeOf(income, orderType),
  };
};

/** What a bot has paid for the money that it has borrowed. */
export const useFormatFundingLoanRecord = (
  income: Income,
  $num: WriteNumber,
  orderType?: string,
): RecordRow => ({
  direction: false,
  title: $st('grid_futures_details_loan_fee_history'),
  value: $num(income.amount, { precision: 8, coin: income.coin }),
  date: timeOf(income, orderType),
});

export const useFormatMarginRecord = (transfer: TransferRecord, $num: WriteNumber): RecordRow => {
  const direction = transfer.direction === 'in';
  // The sign comes from the direction alone, so the amount must arrive without one. The time is
  // passed on unscaled, unlike that of an income.
  return {
    direction,
    title: $st(direction ? 'grid_futures_margin_added' : 'grid_futures_margin_taken'),
    value: `${direction ? '+' : '-'}${$num(transfer.amount, { precision: 8, coin: transfer.coin })}`,
    date: transfer.create_time,
  };
};
