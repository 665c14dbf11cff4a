import { ChangeTriggerPriceType } from '@/bot/terms';
import { type Fields, given } from '@/network/request/ask';

const { stopLoss, stopProfit } = ChangeTriggerPriceType;

interface Trigger {
  type: ChangeTriggerPriceType;
  stopType?: string;
  /** From where the price gets there: 1 is from below. */
  direction?: number;
  /** The upper one of two. */
  highPrice?: string;
  delay?: string | number;
  lossStopSellModel?: string;
  profitStopSellModel?: string;
}

/** What a trigger, a take-profit or a stop-loss says to the servers; `levels` are its prices, as its kind of bot names them. */
export const triggerEntry = (trigger: Trigger, levels: Fields): Fields => {
  const { type, stopType, direction, highPrice, delay } = trigger;
  return {
    type,
    ...levels,
    ...given({
      stop_type: stopType,
      direction,
      stop_high_price: highPrice,
      loss_stop_sell_model: type === stopLoss ? trigger.lossStopSellModel : undefined,
      profit_stop_sell_model: type === stopProfit ? trigger.profitStopSellModel : undefined,
    }),
    // An empty one ends an older one.
    ...(delay !== undefined && { stop_delay: delay }),
  };
};
