import { botData } from '@/bot/card/botState';
import { type LiquidationPrice, toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrNaN } from '@/network/answer/fields';

/** Liquidation price of a running grid with borrowed funds. The server sends only one of the two prices. */
export const liquidationOfLoan = (bot: ExchangeOrder): LiquidationPrice => {
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = botData(bot);
  const received = [up, down].map(toNumberOrNaN);
  // 0 means that the bot can't be liquidated. It only counts if there is no other price.
  return toLiquidationPrice(received.find((price) => price > 0) ?? received.find((price) => price === 0));
};
