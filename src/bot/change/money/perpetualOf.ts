import { botData } from '@/bot/card/botState';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { toNumberOrZero } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { calcLiquidatePriceAfterMargin } from './arbitrageMargin';

/** Quantities and payments of a position. Purchases have positive quantities and negative amounts, sales the reverse. */
interface Flows {
  qty_long: number;
  qty_short: number;
  amount_long: number;
  amount_short: number;
  /** Offsets the profit or loss of closed parts, so that the sum of all amounts is what the open part has cost. */
  amount_settle: number;
}

const positionOf = ({ qty_long, qty_short, amount_long, amount_short, amount_settle }: Flows) => {
  const quantity = new SafeDecimal(qty_long).plus(qty_short);
  const cost = new SafeDecimal(amount_long).plus(amount_short).plus(amount_settle).negated();
  return { swapPosition: quantity, swapOpenPrice: quantity.isZero() ? 0 : cost.div(quantity) };
};

type Position = Parameters<typeof calcLiquidatePriceAfterMargin>[0];
/** Futures martingales only have the current liquidation price, as their pending orders will still change the position. */
type Perpetual = { symbol: string } & (Position | Pick<Position, 'liquidatedPrice'>);

/**
 * Perpetual position of a bot. When the user adds margin or withdraws it, `calcLiquidatePriceAfterMargin` calculates the new
 * liquidation price from this. Undefined for bots without a perpetual, and for futures grids, for which the server calculates it.
 */
export const perpetualOf = (bot: ExchangeOrder): Perpetual | undefined => {
  const {
    exchangeFSAOrder: arbitrage,
    exchangeFSTOrder: smartTrade,
    exchangeSCOrder: copy,
    exchangeMTGFuturesOrder: martingale,
  } = bot;
  if (arbitrage) return { ...arbitrage, symbol: `${arbitrage.swapBase}/${arbitrage.swapQuote}` };
  // Despite its name, the portfolio of a smart trade contains a single position.
  const [position] = smartTrade?.portfolio ?? [];
  if (smartTrade && position)
    return {
      ...positionOf(position),
      swapInitMargin: smartTrade.quote_amount,
      liquidatedPrice: position.maint_price,
      symbol: bot.symbol,
    };
  if (copy) {
    // Copies usually have one open position. If there are more, only the first is shown.
    const coin = copy.coins.find(({ qty_long, qty_short }) => qty_long + qty_short !== 0);
    return (
      coin && {
        ...positionOf(coin),
        swapInitMargin: copy.currentQuoteAmount,
        liquidatedPrice: coin.maint_price,
        symbol: `${coin.base}/${bot.quote}`,
      }
    );
  }
  return (
    martingale && {
      liquidatedPrice: toNumberOrZero(botData(bot).maint_price),
      symbol: bot.symbol,
    }
  );
};
