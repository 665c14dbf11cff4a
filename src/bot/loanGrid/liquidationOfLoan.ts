import { botData } from '@/bot/card/life';
import { type LiquidationPrice, toLiquidationPrice } from '@/bot/futuresGrid/liquidationPrice';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrNaN } from '@/network/answer/fields';

/** Where the debt of a running grid ends it: on one side of the price, whichever its server tells. */
export const liquidationOfLoan = (bot: ExchangeOrder): LiquidationPrice => {
  const { estimate_liquidation_price_up: up, estimate_liquidation_price_down: down } = botData(bot);
  const told = [up, down].map(toNumberOrNaN);
  return toLiquidationPrice(told.find((price) => price > 0) ?? told.find((price) => price === 0));
};
