import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { isPositive } from '@/bot/isPositive';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { ChangeTriggerPriceType } from '@/bot/terms';
import type { CheckWarning } from '@/change/checks';
import type { Data } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { stringEnum } from '@/network/stringEnum';

// Users can add money to a futures grid, or take some out, immediately or when the price reaches a trigger price. This file cancels
// such pending changes, and checks the trigger price of new ones: first in the form, and again before the request
// (`createDirectionCheck`).

/** Cancels pending additions (`in`), reductions (`out`), or both. */
export const cancelTriggers = defineBotChange({
  // Nothing is sent if another device has changed one of these pending changes since the user opened the form.
  ifUnchanged: ({ exchangeGridV4FuturesOrder: grid }, direction?: 'in' | 'out') => {
    const additions = direction === 'out' ? undefined : grid?.invest_in_triggers;
    const reductions = direction === 'in' ? undefined : grid?.invest_out_triggers;
    // If one has changed, the error message says that the trigger price has changed.
    return { triggerPrice: [additions, reductions] };
  },
  run: (bot, direction?: 'in' | 'out', onOutcome?: OutcomeReporter<Data>) =>
    changeBot(
      bot,
      'cancel triggers',
      { direction },
      (requested, { send }) => send('cancel_triggers', requested),
      onOutcome,
    ),
});

/** `reached`: equals the current price. `liquidated`: the grid would be liquidated before the price reaches it. */
export const TriggerPriceInputErrorType = stringEnum('empty', 'zero', 'reached', 'liquidated');
export type TriggerPriceInputErrorType = keyof typeof TriggerPriceInputErrorType;

interface TriggerInput {
  /** All prices must be in the same form: displayed, or of the traded pair. */
  price?: string;
  currentPrice?: Numeric;
  liquidationUp?: Numeric;
  liquidationDown?: Numeric;
}

/** Validates the trigger price of a position change. Undefined if it is valid. */
export const checkTriggerPriceInput = (input: TriggerInput): TriggerPriceInputErrorType | undefined => {
  const { price, currentPrice, liquidationUp, liquidationDown } = input;
  if (!price) return 'empty';
  if (!isPositive(price)) return 'zero';
  const triggerPrice = new SafeDecimal(price);
  if (isPositive(currentPrice) && triggerPrice.equals(currentPrice)) return 'reached';
  const isLiquidated =
    (isPositive(liquidationUp) && triggerPrice.greaterThanOrEqualTo(liquidationUp)) ||
    (isPositive(liquidationDown) && triggerPrice.lessThanOrEqualTo(liquidationDown));
  return isLiquidated ? 'liquidated' : undefined;
};

/** Prices at which a stop closes the grid: one below the current price, one above it, or both. */
interface StopLevels {
  below?: Numeric;
  above?: Numeric;
}

/** Levels of a grid's stops, in displayed prices. */
const stopLevelsOf = (grid: FuturesGridOrder): { stopLoss: StopLevels; takeProfit: StopLevels } => {
  // The record calls the take-profit "trailing".
  const { stop_for_ui: stopLoss, stopHighForUI: upperStopLoss, trailing_for_ui: takeProfit } = grid;
  if (grid.trendForUI === GridFuturesTrend.short)
    return { stopLoss: { above: stopLoss }, takeProfit: { below: takeProfit } };
  // The take-profit of a neutral grid is a number of trades.
  if (grid.trendForUI === GridFuturesTrend.no_trend)
    return { stopLoss: { below: stopLoss, above: upperStopLoss }, takeProfit: {} };
  return { stopLoss: { below: stopLoss }, takeProfit: { above: takeProfit } };
};

/**
 * Finds the take-profit or stop-loss that the price would pass on its way to a trigger price (`condition`, as displayed). It would
 * close the grid before the change. Without one, returns `false`, or `undefined` if there is no grid or no trigger price.
 */
export const checkInvestInTriggerTPSL = (
  { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
  condition?: string,
): StopName | false | undefined => {
  if (!grid || !isPositive(condition)) return undefined;
  const trigger = new SafeDecimal(condition);
  const isPassed = ({ below, above }: StopLevels) =>
    (isPositive(below) && trigger.lessThanOrEqualTo(below)) ||
    (isPositive(above) && trigger.greaterThanOrEqualTo(above));
  const { stopLoss, takeProfit } = stopLevelsOf(grid);
  // Stops of other types are profits or losses, not prices.
  if (isPriceStop(grid.loss_stop_type) && isPassed(stopLoss)) return ChangeTriggerPriceType.stopLoss;
  if (isPriceStop(grid.profit_stop_type) && isPassed(takeProfit)) return ChangeTriggerPriceType.stopProfit;
  return false;
};

/** Risks of a position change, with the functions that ask the user about them. */
export interface PositionRisks {
  /** Stop that the grid would reach before the trigger price. It has to be removed. */
  conflictingStop?: StopName;
  confirmStopRemoval?: CheckWarning['ask'];
  /** Set if the grid would be liquidated before its stop-loss. */
  askLiquidation?: CheckWarning['ask'];
}

/**
 * Returns a check that the price hasn't passed the trigger since this call. If it has, the change would not happen until the
 * price comes back.
 */
export const createDirectionCheck = (pair: { base: string; quote: string }, condition: string) => {
  const direction = triggerDirection(condition, requireLatestPrice(pair));
  return () => triggerDirection(condition, requireLatestPrice(pair)) === direction;
};
