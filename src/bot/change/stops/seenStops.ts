import { botData } from '@/bot/card/botState';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';

const fieldNames: Record<StopName, RegExp> = {
  'stop-loss': /^(unrealized_)?(loss_stop|stop_loss_percent)/,
  'stop-profit': /^(profit_stop|stop_profit_percent)/,
};

/** All settings of a stop, for changes that replace it or depend on it. `record`: that of one grid of a hedge. */
export const seenStop = (bot: ExchangeOrder, name: StopName, record: Data = botData(bot)) => {
  const stop = Object.fromEntries(
    // Servers send a missing value as 0 or an empty text, or omit it.
    Object.entries(record).filter(([field, value]) => fieldNames[name].test(field) && Number(value) !== 0),
  );
  return name === 'stop-loss' ? { stopLoss: stop } : { takeProfit: stop };
};

/** The same for both stops of a bot. */
export const seenStops = (bot: ExchangeOrder) => ({
  ...seenStop(bot, 'stop-loss'),
  ...seenStop(bot, 'stop-profit'),
});
