import { GridStopType } from '@/base/trade/orderTypes';
import { changeSetting } from '@/bot/change/changeSetting';
import type { StopResult } from '@/bot/futuresGrid/stops/stops';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { changeOrderTriggerPrices } from '@/trade_api/bots/botActions';
import { ChangeTriggerPriceType } from '@/trade_api/botTerms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { StopSide } from './stopDraft';

const stopOf = ({ exchangeGridV5Order: grid }: ExchangeOrder, side: StopSide) =>
  side === 'tp'
    ? { value: grid?.trailing, kind: grid?.profit_stop_type }
    : { value: grid?.stop, kind: grid?.loss_stop_type };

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
      const { value, kind = GridStopType.price } = stopOf(latest, side);
      const isSame = new SafeDecimal(chosen.triggerPrices).equals(new SafeDecimal(value));
      return isSame && (!chosen.triggerPrices || kind === chosen.stopType);
    },
    done,
  });
