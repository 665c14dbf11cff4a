import { botData } from '@/bot/card/life';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Which way an arbitrage is changing its position now. That takes a while, and can be stopped. */
export const positionChange = (bot: ExchangeOrder): 'adding' | 'reducing' | undefined => {
  const { adding_position, reducing_position } = botData(bot);
  if (adding_position === true) return 'adding';
  return reducing_position === true ? 'reducing' : undefined;
};
