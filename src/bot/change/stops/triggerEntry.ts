import { ChangeTriggerPriceType } from '@/bot/terms';
import { type Fields, omitEmptyFields } from '@/network/request/requests';

const { stopLoss, stopProfit } = ChangeTriggerPriceType;

interface Trigger {
  type: ChangeTriggerPriceType;
  /** Unit of the level: a `GridStopType`. */
  stopType?: string;
  /** Direction in which the price must pass the trigger: 1 is upwards, -1 downwards. */
  direction?: number;
  /** Upper price if there are two. To remove the current one, pass an empty `stop_high_price` in `levels` instead. */
  highPrice?: string;
  /** Seconds for which the price must stay beyond the trigger. */
  delay?: string | number;
  /** Payout coin after a stop-loss: a `StopSellModel`. */
  lossStopSellModel?: string;
  /** Payout coin after a take-profit: a `StopSellModel`. */
  profitStopSellModel?: string;
}

/** Request entry for a trigger price, take-profit or stop-loss. `levels`: its prices, with the field names of the bot type. */
export const triggerEntry = (trigger: Trigger, levels: Fields): Fields => {
  const { type, stopType, direction, highPrice, delay } = trigger;
  return {
    type,
    ...levels,
    ...omitEmptyFields({
      stop_type: stopType,
      direction,
      stop_high_price: highPrice,
      loss_stop_sell_model: type === stopLoss ? trigger.lossStopSellModel : undefined,
      profit_stop_sell_model: type === stopProfit ? trigger.profitStopSellModel : undefined,
    }),
    // An empty delay removes the current one.
    ...(delay !== undefined && { stop_delay: delay }),
  };
};
