import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { calcLiquidatePriceAfterMargin } from './arbitrageMargin';

type Perpetual = Parameters<typeof calcLiquidatePriceAfterMargin>[0] & { symbol: string };

/**
 * Perpetual position of a bot, for `calcLiquidatePriceAfterMargin`. Undefined for other types, also for futures grids: the server
 * calculates their liquidation price.
 */
export const perpetualOf = (bot: ExchangeOrder): Perpetual | undefined => {
  const {
    exchangeFSAOrder: legs,
    exchangeFSTOrder: smartTrade,
    exchangeMTGFuturesOrder,
    exchangeMTGOrder,
  } = bot;
  if (legs) return { ...legs, symbol: `${legs.swapBase}/${legs.swapQuote}` };
  const [position] = smartTrade?.portfolio ?? [];
  if (smartTrade && position) {
    const quantity = new SafeDecimal(position.qty_long).plus(position.qty_short);
    // Purchases have positive quantities and negative amounts, sales the reverse.
    const cost = new SafeDecimal(position.amount_long)
      .plus(position.amount_short)
      .plus(position.amount_settle)
      .negated();
    return {
      swapPosition: quantity,
      swapOpenPrice: quantity.isZero() ? 0 : cost.div(quantity),
      swapInitMargin: smartTrade.quote_amount,
      liquidatedPrice: position.maint_price,
      symbol: bot.symbol,
    };
  }
  return exchangeMTGFuturesOrder && exchangeMTGOrder
    ? {
        // `calcLiquidatePriceAfterMargin` deducts the position's cost from the margin. This balance is what remains after that, so
        // the position itself is left out.
        swapPosition: 0,
        swapOpenPrice: 0,
        swapInitMargin: exchangeMTGOrder.currentQuoteAmount,
        liquidatedPrice: toNumberOrZero(botData(bot).maint_price),
        symbol: bot.symbol,
      }
    : undefined;
};
