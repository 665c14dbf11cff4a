import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import type { OutcomeReporter } from '@/bot/change/changeBot';
import { changePrices } from '@/bot/change/changePrices';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { requireLatestPrice, triggerDirection } from '@/bot/change/requestPrices';
import { clearedStop } from '@/bot/change/stops/futuresGridStops';
import { seenStops } from '@/bot/change/stops/seenStops';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { checkTakeProfitAndStopLostForRunningOrder } from '@/bot/grid/stopPriceChecks';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { mustStayTrue } from '@/change/createChangeDefiner';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import { latestPrice } from '@/market/ticker/latestPrice';
import type { Data } from '@/network/answer/fields';
import type { Numeric } from '@/network/number/SafeDecimal';

// A futures grid can have a trigger price: it waits until the market reaches that, and only then starts to trade. While it waits,
// the user can change the trigger price, or start the grid at once.
//
// Another device can change the grid meanwhile. If a value that `ifUnchanged` returns is no longer as the user has seen it, nothing
// is sent. `bot.displayed` is the record that the form shows.

const { long, no_trend, short } = GridFuturesTrend;
/** Error text if the price has moved since the user pressed the button, and this has changed the result of a check. */
const outdatedUnless = (isUnchanged: boolean) => (isUnchanged ? undefined : $st('change_outdated'));

/**
 * Changes the trigger price of a waiting grid, which the server calls `condition`. `price` is that of the traded pair, which is
 * inverted for coin-margined grids.
 */
export const changeTriggerPrice = defineBotChange({
  ifUnchanged: ({ exchangeGridV4FuturesOrder: grid }) => ({ triggerPrice: grid?.condition }),
  run: (bot, price: string, onOutcome?: OutcomeReporter<Data>) => {
    /** Whether the market price must rise or fall to reach the trigger price. */
    const directionFrom = (marketPrice: string) => triggerDirection(price, marketPrice);
    const currentDirection = () => directionFrom(latestPrice(bot) ?? '');
    const directionAtTap = currentDirection();
    return changePrices(bot, {
      kind: 'condition',
      choice: { price },
      validation: {
        pairs: [bot],
        // Called before sending. If the price has passed the trigger since the tap, the grid wouldn't start until it comes back.
        problemNow: () => outdatedUnless(currentDirection() === directionAtTap),
      },
      // The server needs the direction, too, so this throws if the market price is unknown.
      createEntries: () => [
        { type: 'condition', value: price, direction: Number(directionFrom(requireLatestPrice(bot))) },
      ],
      onOutcome,
    });
  },
});

/** Stops that would close a waiting grid immediately if it started at this price of its pair. */
export const conflictingStops = (bot: ExchangeOrder, price: string | undefined): StopName[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  if (!grid) return [];
  const { trendForUI: trend, symbolForUI, mode, stop_for_ui: stopLoss, stopHighForUI: upperStopLoss } = grid;
  // The record calls the take-profit "trailing".
  const { trailing_for_ui: takeProfit } = grid;
  const currentPrice = parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode);
  /** Whether the price has passed a stop: the check then returns an error text. */
  const hasPassed = (stop: { trend: GridFuturesTrend; stopLoss?: Numeric; takeProfit?: Numeric }) =>
    checkTakeProfitAndStopLostForRunningOrder({ currentPrice, ...stop }) !== undefined;
  const isNeutral = trend === no_trend;
  const hasPassedStopLoss = () => {
    if (!isPriceStop(grid.loss_stop_type)) return false;
    if (!isNeutral) return hasPassed({ trend, stopLoss });
    // Neutral grids have a stop-loss below the price, like long ones, and another above it, like short ones.
    return hasPassed({ trend: long, stopLoss }) || hasPassed({ trend: short, stopLoss: upperStopLoss });
  };
  const hasPassedTakeProfit = () => {
    // The take-profit of a neutral grid is a number of trades.
    if (isNeutral || !isPriceStop(grid.profit_stop_type)) return false;
    return hasPassed({ trend, takeProfit });
  };
  return [
    ...(hasPassedTakeProfit() ? [ChangeTriggerPriceType.stopProfit] : []),
    ...(hasPassedStopLoss() ? [ChangeTriggerPriceType.stopLoss] : []),
  ];
};

/** Starts a waiting grid now. The same request removes the trigger and the stops that would end the grid at once. */
export const startNow = defineBotChange({
  ifUnchanged: (bot) => ({
    // A grid that has started by itself keeps its stops.
    status: mustStayTrue(bot.exchangeGridV4FuturesOrder?.isConditionAndNotTriggered === true),
    triggerPrice: bot.exchangeGridV4FuturesOrder?.condition,
    ...seenStops(bot),
  }),
  run: (bot, removedStops: readonly StopName[], onOutcome?: OutcomeReporter<Data>) =>
    changePrices(bot, {
      kind: 'start',
      choice: {},
      validation: {
        pairs: [bot],
        // Called before sending, as the price may have passed another stop since the tap. Throws if the price is unknown.
        problemNow: () => {
          const stopsToRemove = conflictingStops(bot.displayed, requireLatestPrice(bot));
          return outdatedUnless(stopsToRemove.every((name) => removedStops.includes(name)));
        },
      },
      createEntries: () => [
        ...removedStops.map((name) => clearedStop(bot.displayed, name)),
        { type: 'condition', value: '' },
      ],
      onOutcome,
    }),
});
