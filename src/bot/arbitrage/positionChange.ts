import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toBoolean } from '@/network/answer/fields';

/** Position change in progress. It takes a while and can be interrupted. */
export const positionChange = (bot: ExchangeOrder): 'adding' | 'reducing' | undefined => {
  const { adding_position, reducing_position } = botData(bot);
  if (toBoolean(adding_position)) return 'adding';
  return toBoolean(reducing_position) ? 'reducing' : undefined;
};
