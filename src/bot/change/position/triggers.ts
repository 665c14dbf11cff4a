import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import { type BotTools, changeBot, type Tell } from '@/bot/change/changeBot';
import { seenIn } from '@/bot/change/readBot';
import { clearedStop } from '@/bot/change/stops/futuresGridStops';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { isPositive } from '@/bot/isPositive';
import { directionTo, openPriceOf } from '@/bot/latestPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { reliesOn } from '@/change/basis';
import type { CheckWarning } from '@/change/checks';
import { type Data, textOf } from '@/network/answer/fields';
import { named } from '@/network/named';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

const triggerText = ({ condition, quote_investment, amount }: Data) =>
  [condition, quote_investment, amount].map(textOf);

/** Cancels what waits for a price: an addition, a reduction, or both. */
export const cancelTriggers = (bot: ExchangeOrder, direction?: 'in' | 'out', tell?: Tell<Data>) =>
  changeBot(
    bot,
    'cancel triggers',
    { direction },
    reliesOn(
      seenIn(bot, ({ exchangeGridV4FuturesOrder: grid }) => ({
        in: direction !== 'out' && grid?.invest_in_triggers.map(triggerText),
        out: direction !== 'in' && grid?.invest_out_triggers.map(triggerText),
      })),
    ),
    (chosen, { send }) => send('cancel_triggers', chosen),
    tell,
  );

export const TriggerPriceInputErrorType = named('empty', 'zero', 'reached', 'liquidated');
export type TriggerPriceInputErrorType = keyof typeof TriggerPriceInputErrorType;

interface TriggerInput {
  /** All are prices of one kind: as they are shown, or as the pair is traded. */
  price?: string;
  currentPrice?: Numeric;
  liquidationUp?: Numeric;
  liquidationDown?: Numeric;
}

/** What is wrong with a price for which a change of the position is to wait; nothing where it can. */
export const checkTriggerPriceInput = (input: TriggerInput): TriggerPriceInputErrorType | undefined => {
  const { price, currentPrice, liquidationUp, liquidationDown } = input;
  if (!price) return 'empty';
  if (!isPositive(price)) return 'zero';
  const exact = new SafeDecimal(price);
  if (isPositive(currentPrice) && exact.equals(currentPrice)) return 'reached';
  const isLost =
    (isPositive(liquidationUp) && exact.greaterThanOrEqualTo(liquidationUp)) ||
    (isPositive(liquidationDown) && exact.lessThanOrEqualTo(liquidationDown));
  return isLost ? 'liquidated' : undefined;
};

/**
 * The stop at which the grid would end on the way to the price for which a change waits: the two can't both stand. Shown
 * prices; nothing without one.
 */
export const checkInvestInTriggerTPSL = (
  { exchangeGridV4FuturesOrder: grid }: ExchangeOrder,
  condition?: string,
): StopName | false | undefined => {
  if (!grid || !isPositive(condition)) return undefined;
  const { trendForUI, stop_for_ui, stopHighForUI, trailing_for_ui, loss_stop_type, profit_stop_type } = grid;
  const price = new SafeDecimal(condition);
  const isBelow = (stop: Numeric) => isPositive(stop) && price.lessThanOrEqualTo(stop);
  const isAbove = (stop: Numeric) => isPositive(stop) && price.greaterThanOrEqualTo(stop);
  const isNeutral = trendForUI === GridFuturesTrend.no_trend;
  const [losing, gaining] = trendForUI === GridFuturesTrend.short ? [isAbove, isBelow] : [isBelow, isAbove];
  if (isPriceStop(loss_stop_type) && (losing(stop_for_ui) || (isNeutral && isAbove(stopHighForUI))))
    return ChangeTriggerPriceType.stopLoss;
  // The take-profit of a neutral grid counts trades.
  return (
    !isNeutral &&
    isPriceStop(profit_stop_type) &&
    gaining(trailing_for_ui) &&
    ChangeTriggerPriceType.stopProfit
  );
};

/** What a change of a position can cost, and how its user is asked about that. */
export interface Risks {
  /** Has to go, so that the grid gets to the price for which the change waits. */
  inTheWay?: StopName;
  askWithout?: CheckWarning['ask'];
  /** Where the grid would be liquidated before its stop-loss. */
  askLiquidation?: CheckWarning['ask'];
}

/** Once the price has passed a trigger, it would wait for the way back. */
export const isReachedAsBefore = (bot: ExchangeOrder, condition: string) => {
  const direction = directionTo(condition, openPriceOf(bot));
  return () => directionTo(condition, openPriceOf(bot)) === direction;
};

/** Takes that stop off, so that the grid gets to the price. */
export const clearWay = async (
  bot: ExchangeOrder,
  stop: StopName | undefined,
  { isRefused, send }: BotTools,
) => {
  // Where nothing new goes out, it can stay.
  if (!stop || isRefused()) return;
  await send('trigger_price', { list: [clearedStop(bot, stop)] });
};
