import { botData } from '@/bot/card/life';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { flagOf } from '@/network/answer/fields';

/** Which way an arbitrage is changing its position now. That takes a while, and can be stopped. */
export const positionChange = (bot: ExchangeOrder): 'adding' | 'reducing' | undefined => {
  const { adding_position, reducing_position } = botData(bot);
  if (flagOf(adding_position)) return 'adding';
  return flagOf(reducing_position) ? 'reducing' : undefined;
};
