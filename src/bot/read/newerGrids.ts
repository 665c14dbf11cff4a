import type { ExchangeOrder } from './ExchangeOrder';

/** Record of a spot grid of version 4 or 5. Undefined for other bots. */
export const gridSinceV4 = (bot: ExchangeOrder) => bot.exchangeGridV5Order ?? bot.exchangeGridV4Order;

export const isNewerGrid = (bot: ExchangeOrder): boolean => gridSinceV4(bot) !== undefined;

/** Record of a spot grid of version 3 to 5, whose range can move. Undefined for other bots. */
export const gridSinceV3 = (bot: ExchangeOrder) => gridSinceV4(bot) ?? bot.exchangeGridV3Order;
