import { directionTo, openPriceOf } from '@/bot/latestPrice';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Data } from '@/trade_api/orders/fields';
import type { Tell } from '../changeBot';
import { changePrices } from '../changePrices';
import { clearedStop } from '../stops/futuresGridStops';

const { stopLoss, stopProfit } = ChangeTriggerPriceType;

/** Moves the price for which a grid waits that has not begun; a price of the traded pair. */
export const changeTriggerPrice = (bot: ExchangeOrder, price: string, tell?: Tell<Data>) =>
  changePrices(
    bot,
    'condition',
    { price },
    () => [{ type: 'condition', value: price, direction: Number(directionTo(price, openPriceOf(bot))) }],
    tell,
  );

/** Starts a waiting grid now. Its stops were meant for another price: they go with the trigger, in one request. */
export const startNow = (bot: ExchangeOrder, tell?: Tell<Data>) =>
  changePrices(
    bot,
    'start',
    {},
    () => [clearedStop(bot, stopProfit), clearedStop(bot, stopLoss), { type: 'condition', value: '' }],
    tell,
  );
