import type { FormatNum } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel, GridFuturesTrend, OrderInnerStatus } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { coinsAfterStopOf } from '@/bot/change/stops/coinsAfterStop';
import { calcGridStopPNL } from '@/bot/change/stops/gridStopResult';
import { profitAfterShare } from '@/bot/copy/amountDueToLeader';
import { readableProfit } from '@/bot/detail/records/readableAmounts';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridSinceV3 } from '@/bot/read/newerGrids';
import type { GridOrder } from '@/bot/read/spotGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';
import type { LabelledValue } from '@/component/row/ParamsList';
import { toOptionalText } from '@/network/answer/fields';
import { returnFormat } from '@/network/number/moneyFormat';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const { triggerPrice, stopProfit } = ChangeTriggerPriceType;

export const isShort = ({ trend }: GridOrder) => trend === GridFuturesTrend.short;

/** Falling prices reach the take-profit of a short grid, and the stop-loss of a long one. */
export const isReachedByFalling = (grid: GridOrder, type: ChangeTriggerPriceType) =>
  isShort(grid) ? type === stopProfit : type !== stopProfit;

/**
 * Whether the total profit at a stop can be estimated. Grids that earn the base coin count their costs in it, while the result
 * would be in the quote coin.
 */
const canEstimate = (order: ExchangeOrder, grid: GridOrder) =>
  order.innerStatus === OrderInnerStatus.running &&
  grid.earnCoin !== order.base &&
  !grid.isConditionAndNotTriggered;

interface StopInput {
  order: ExchangeOrder;
  grid: GridOrder;
  type: ChangeTriggerPriceType;
  price: string;
  latest?: string;
  /** Displayed name of the quote coin. */
  coin: string;
  /** The user's fee rate. Empty while loading. */
  feeRate: string;
}

/** Estimated total profit if the bot ends at a price. Undefined if it can't be calculated. */
const resultAt = ({ order, grid, type, price, latest, feeRate }: StopInput) => {
  if (!latest || !isPositive(price)) return undefined;
  const isBeyondCurrentPrice = isReachedByFalling(grid, type)
    ? new SafeDecimal(price).lessThanOrEqualTo(latest)
    : new SafeDecimal(price).greaterThanOrEqualTo(latest);
  if (!isBeyondCurrentPrice) return undefined;
  // On the way there, a range that follows the price would move, and the grid would trade differently.
  if (gridSinceV3(order)?.movingOpened && new SafeDecimal(price).greaterThan(grid.high)) return undefined;
  const { takeProfit, stopLoss } = coinsAfterStopOf(order);
  const keepsCoins = (type === stopProfit ? takeProfit : stopLoss) === BotOrderCloseModel.NOT_SELL;
  const range = { top: String(grid.high), bottom: String(grid.low), count: String(grid.number) };
  const result = calcGridStopPNL(
    {
      ...grid,
      ...range,
      gridType: grid.gridType ?? 'arithmetic',
      perVolume: toOptionalText(botData(order).per_volume) ?? Number.NaN,
      feeRate: keepsCoins ? 0 : feeRate || Number.NaN,
    },
    price,
    latest,
  );
  return result === undefined || new SafeDecimal(result).isNaN() ? undefined : result;
};

const toneOf = (profit: number) => {
  if (profit === 0) return undefined;
  return profit > 0 ? 'rise' : 'fall';
};

/** Row with the estimated total profit if the bot ends at a price. Empty for a trigger price, which starts the bot instead. */
export const resultRows = (input: StopInput, num: FormatNum): LabelledValue[] => {
  const { order, grid, type, coin } = input;
  if (type === triggerPrice || !canEstimate(order, grid)) return [];
  const result = resultAt(input);
  const rowOf = (title: string, profit: Numeric | undefined): LabelledValue => ({
    title,
    value:
      profit === undefined
        ? undefined
        : `${readableProfit(num, profit, order.quote, { coin })} (${num(new SafeDecimal(profit).div(grid.totalCost || 1), returnFormat)})`,
    tone: toneOf(Number(profit ?? 0)),
  });
  const afterShare = profitAfterShare(order, result === undefined ? undefined : Number(result));
  return [
    rowOf($st('running_stop_result'), result),
    ...(afterShare ? [rowOf(afterShare.title, afterShare.profit)] : []),
  ];
};
