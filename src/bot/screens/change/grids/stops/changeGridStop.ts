import { GridStopType } from '@/base/trade/orderTypes';
import { dataOf } from '@/bot/card/life';
import { changeSetting } from '@/bot/change/changeSetting';
import type { StopResult } from '@/bot/futuresGrid/stops/stops';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { changeOrderTriggerPrices } from '@/trade_api/bots/botActions';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { numberOf } from '@/trade_api/orders/fields';
import type { StopSide } from './stopDraft';

const stopOf = (bot: ExchangeOrder, side: StopSide) => {
  const { exchangeGridV5Order: grid } = bot;
  const { profit_stop_delay, loss_stop_delay } = dataOf(bot);
  return side === 'tp'
    ? { value: grid?.trailing, kind: grid?.profit_stop_type, delay: numberOf(profit_stop_delay) }
    : { value: grid?.stop, kind: grid?.loss_stop_type, delay: numberOf(loss_stop_delay) };
};

/** Sets the take-profit or stop-loss of a spot grid of the newest kind, or takes it off with an empty value. */
export const changeGridStop = (
  bot: ExchangeOrder,
  side: StopSide,
  { stop_type: stopType, price: triggerPrices, direction, delay }: StopResult,
  done: string,
) =>
  changeSetting(bot, {
    what: side,
    // Without a delay an older one would stay.
    choice: { stopType, triggerPrices, direction, stopDelay: delay || '0' },
    send: (chosen, once) =>
      changeOrderTriggerPrices(
        {
          orderId: bot.id,
          orderType: bot.orderType,
          priceType: side === 'tp' ? ChangeTriggerPriceType.stopProfit : ChangeTriggerPriceType.stopLoss,
          ...chosen,
        },
        once,
      ),
    isSo: (latest, chosen) => {
      const { value, kind = GridStopType.price, delay: wait } = stopOf(latest, side);
      if (!new SafeDecimal(chosen.triggerPrices).equals(new SafeDecimal(value))) return false;
      // Without a level there is nothing that could wait.
      return !chosen.triggerPrices || (kind === chosen.stopType && wait === Number(chosen.stopDelay));
    },
    done,
  });
