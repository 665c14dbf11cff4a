import { botData } from '@/bot/card/botState';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';

/**
 * How the record names the settings of a stop: `loss_stop` (its level), `loss_stop_type`, `loss_stop_delay` and others that start
 * like this. Bots with percentage stops have `stop_loss_percent…`, and `unrealized_stop_loss_percent…` for the current round.
 */
const fieldNames: Record<StopName, RegExp> = {
  'stop-loss': /^(unrealized_)?(loss_stop|stop_loss_percent)/,
  'stop-profit': /^(profit_stop|stop_profit_percent)/,
};

/**
 * All settings of a stop as the user has seen them. Changes that replace the stop or depend on it compare them with the latest
 * record before sending, in case another device has changed it. `record`: for bots with a long and a short grid, that of one grid.
 */
export const seenStop = (bot: ExchangeOrder, name: StopName, record: Data = botData(bot)) => {
  const stop = Object.fromEntries(
    // Left out, so that they compare as equal: servers send a missing value as 0 or an empty text, or omit it.
    Object.entries(record).filter(([field, value]) => fieldNames[name].test(field) && Number(value) !== 0),
  );
  return name === 'stop-loss' ? { stopLoss: stop } : { takeProfit: stop };
};

/** Like `seenStop`, for both stops of a bot. */
export const seenStops = (bot: ExchangeOrder) => ({
  ...seenStop(bot, 'stop-loss'),
  ...seenStop(bot, 'stop-profit'),
});
