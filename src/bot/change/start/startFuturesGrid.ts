import { $st } from '@/base/texts/translate';
import { GridFuturesTrend, isPriceStop } from '@/base/trade/orderTypes';
import type { Tell } from '@/bot/change/changeBot';
import { changePrices } from '@/bot/change/changePrices';
import { clearedStop } from '@/bot/change/stops/futuresGridStops';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import {
  checkNoTrendTpslForRunningOrder,
  checkTakeProfitAndStopLostForRunningOrder,
} from '@/bot/grid/priceChecks';
import { directionTo, latestPrice, openPriceOf } from '@/bot/latestPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { ChangeTriggerPriceType } from '@/bot/terms';
import { parseRealPriceToDisplay } from '@/market/coinMargined/inputPrice';
import type { Data } from '@/network/answer/fields';

const { stopLoss, stopProfit } = ChangeTriggerPriceType;
const asBefore = (isSo: boolean) => (isSo ? undefined : $st('change_outdated'));

/** Moves the price for which a grid waits that has not begun; a price of the traded pair. */
export const changeTriggerPrice = (bot: ExchangeOrder, price: string, tell?: Tell<Data>) => {
  const directionNow = () => directionTo(price, latestPrice(bot) ?? '');
  const direction = directionNow();
  return changePrices(
    bot,
    'condition',
    { price },
    () => [{ type: 'condition', value: price, direction: Number(directionTo(price, openPriceOf(bot))) }],
    {
      pairs: [bot],
      // Once the price has passed it, the grid would wait for the way back.
      problemNow: () => asBefore(directionNow() === direction),
    },
    tell,
  );
};

/** The stops that would end a waiting grid at once if it began at a price of its pair. */
export const stopsInTheWay = (bot: ExchangeOrder, price: string | undefined): StopName[] => {
  const grid = bot.exchangeGridV4FuturesOrder;
  if (!grid) return [];
  const { trendForUI: trend, highForUI, lowForUI, symbolForUI, mode } = grid;
  const currentPrice = parseRealPriceToDisplay(price, symbolForUI?.precision ?? 2, mode);
  const isNeutral = trend === GridFuturesTrend.no_trend;
  const isReached = {
    // That of a neutral grid counts trades.
    [stopProfit]:
      !isNeutral &&
      isPriceStop(grid.profit_stop_type) &&
      checkTakeProfitAndStopLostForRunningOrder({ trend, currentPrice, takeProfit: grid.trailing_for_ui }),
    [stopLoss]:
      isPriceStop(grid.loss_stop_type) &&
      (isNeutral
        ? checkNoTrendTpslForRunningOrder({
            trend,
            currentPrice,
            top: highForUI,
            bottom: lowForUI,
            stopLost: grid.stop_for_ui,
            stopLostHigh: grid.stopHighForUI,
          })
        : checkTakeProfitAndStopLostForRunningOrder({ trend, currentPrice, stopLoss: grid.stop_for_ui })),
  };
  return ([stopProfit, stopLoss] as const).filter((name) => isReached[name]);
};

/** Starts a waiting grid now. The stops in its way go with the trigger, in one request; the others stay. */
export const startNow = (bot: ExchangeOrder, inTheWay: readonly StopName[], tell?: Tell<Data>) =>
  changePrices(
    bot,
    'start',
    {},
    () => [...inTheWay.map((name) => clearedStop(bot, name)), { type: 'condition', value: '' }],
    {
      pairs: [bot],
      // Without a price, nobody knows which stops it would meet.
      problemNow: () =>
        asBefore(stopsInTheWay(bot, openPriceOf(bot)).every((name) => inTheWay.includes(name))),
    },
    tell,
  );
