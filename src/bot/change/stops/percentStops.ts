import { $st } from '@/base/texts/translate';
import { GridStopType } from '@/base/trade/orderTypes';
import { botData } from '@/bot/card/botState';
import { changeSetting } from '@/bot/change/changeSetting';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { setMartingaleStopPrice } from '@/bot/change/portfolioSettings';
import type { Validation } from '@/bot/change/repeatValidation';
import { fractionOf, percentOf } from '@/bot/create/formNumbers';
import { isPositive } from '@/bot/isPositive';
import { kindOf } from '@/bot/kinds/kinds';
import { pricedPairs } from '@/bot/live/botPrices';
import { totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { toNumberOrZero, toOptionalText } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';
import { seenStop } from './seenStops';
import { changeOrderTriggerPrices } from './triggerRequests';

/**
 * Return at which a bot closes, in percent of its investment. Empty if not set. Negative for losses; a stop-loss can also be
 * positive, to secure a part of the profit.
 */
export interface PercentStops {
  takeProfit: string;
  stopLoss: string;
  /** Loss of the current round only. Spot market only, and never combined with `stopLoss`. */
  unrealizedStopLoss?: string;
}

// Users see and enter these stops in percent. Records and requests contain fractions: "-0.2" is a loss of 20%. There are three
// formats, see `percentStops` in `Service`: martingales on the spot market (`ofRounds`), futures martingales (`byKind`) and
// portfolios that are rebalanced (`plain`).

const percentText = (fraction: unknown): string => {
  const text = toOptionalText(fraction);
  return Number(text) ? percentOf(text ?? '') : '';
};

/** Empty for stops at a price or amount, which can't be shown in percent: see `hasOtherStop`. */
const typedPercentText = (stop: unknown, type: unknown): string =>
  type === GridStopType.profit_ratio ? percentText(stop) : '';

/** Reads records in which each stop has a type, as it can also be a price or an amount. */
const typedStopsOf = (bot: ExchangeOrder): PercentStops => {
  const { profit_stop, profit_stop_type, loss_stop, loss_stop_type } = botData(bot);
  return {
    takeProfit: typedPercentText(profit_stop, profit_stop_type),
    stopLoss: typedPercentText(loss_stop, loss_stop_type),
  };
};

/**
 * Stops of a bot that only has stops in percent. Undefined for grids, which have forms of their own as their stops can also be
 * prices, and for bots whose stops can't be changed.
 */
export const percentStopsOf = (bot: ExchangeOrder): PercentStops | undefined => {
  const support = kindOf(bot.orderType)?.service.percentStops;
  if (support === 'byKind') return typedStopsOf(bot);
  // Despite their names, the record's `…Percent` fields are fractions.
  const record = support && (bot.exchangeMTGOrder ?? bot.exchangeSROrder);
  if (!record) return undefined;
  const unrealizedStopLoss =
    'unrealizedStopLossPercent' in record ? percentText(record.unrealizedStopLossPercent) : '';
  return {
    takeProfit: percentText(record.stopProfitPercent),
    stopLoss: percentText(record.stopLossPercent),
    ...(unrealizedStopLoss && { unrealizedStopLoss }),
  };
};

/** Whether a stop was set as a price or amount elsewhere. It can't be shown in percent. */
export const hasOtherStop = (bot: ExchangeOrder, side: keyof PercentStops): boolean => {
  if (kindOf(bot.orderType)?.service.percentStops !== 'byKind') return false;
  const { profit_stop, profit_stop_type, loss_stop, loss_stop_type } = botData(bot);
  const [stop, type] = side === 'takeProfit' ? [profit_stop, profit_stop_type] : [loss_stop, loss_stop_type];
  return type !== GridStopType.profit_ratio && Boolean(toNumberOrZero(stop));
};

/**
 * Stops that the bot would reach with another investment. A withdrawal increases the current profit or loss in percent, and an
 * addition reduces it. Expects a bot with its profit at the latest prices.
 */
export const stopsReachedWith = (invested: Numeric, bot: ExchangeOrder): ('takeProfit' | 'stopLoss')[] => {
  // Grids can have stops in percent, too, although `percentStopsOf` omits them.
  const { takeProfit, stopLoss, unrealizedStopLoss } = percentStopsOf(bot) ?? typedStopsOf(bot);
  if (!isPositive(invested)) return [];
  // An unknown profit is `NaN`, which reaches no stop.
  const percentOfInvestment = (profit = Number.NaN) => new SafeDecimal(profit).times(100).div(invested);
  const percent = percentOfInvestment(totalsOf(bot)?.profit);
  // Only martingales have a stop for the loss of the current round.
  const roundPercent = percentOfInvestment(bot.exchangeMTGOrder?.unRealizedProfit);
  const isReached = {
    takeProfit: takeProfit && percent.greaterThanOrEqualTo(takeProfit),
    stopLoss:
      (stopLoss && percent.lessThanOrEqualTo(stopLoss)) ||
      (unrealizedStopLoss && roundPercent.lessThanOrEqualTo(unrealizedStopLoss)),
  };
  return (['takeProfit', 'stopLoss'] as const).filter((side) => isReached[side]);
};

/** Names of the stops in `setMartingaleStopPrice`. */
const namesOnSpot = {
  takeProfit: 'takeProfitPercentage',
  stopLoss: 'stopLossPercentage',
  unrealizedStopLoss: 'stopLossBaseUnrealizedProfit',
} as const;

/** Sets one of the stops. An empty percentage removes it. `problemNow` validates the percentage again before sending. */
export const changePercentStop = defineBotChange({
  // Nothing is sent if another device has changed this stop since the form opened. Includes both kinds of stop-loss, as setting one
  // removes the other.
  ifUnchanged: (bot, side: keyof PercentStops) =>
    seenStop(bot, side === 'takeProfit' ? 'stop-profit' : 'stop-loss'),
  run: (bot, side: keyof PercentStops, percent: string, problemNow: Validation['problemNow']) =>
    changeSetting(bot, {
      kind: side,
      choice: percent,
      send: (requested, requestId) => {
        const requestedFraction = requested && fractionOf(requested);
        // Martingales on the spot market have a request of their own.
        if (kindOf(bot.orderType)?.service.percentStops === 'ofRounds')
          return setMartingaleStopPrice(
            bot.id,
            // The base coin. Required by the function, but not sent with percentages, which apply to the whole bot.
            bot.displayed.exchangeMTGOrder?.coins[0]?.base ?? bot.base,
            namesOnSpot[side],
            requestedFraction || null,
            requestId,
          );
        return changeOrderTriggerPrices(
          {
            orderId: bot.id,
            orderType: bot.orderType,
            priceType:
              side === 'takeProfit' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss,
            triggerPrices: requestedFraction,
            stopType: GridStopType.profit_ratio,
          },
          requestId,
        );
      },
      isAlreadyApplied: (latest, requested) =>
        !hasOtherStop(latest, side) && Number(percentStopsOf(latest)?.[side] ?? '') === Number(requested),
      isStop: true,
      validation: percent ? { pairs: pricedPairs(bot.displayed), problemNow } : undefined,
      done: percent ? $st('word_saved') : $st('running_stop_removed'),
    }),
});
