import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { remainingFundsOfSide } from '@/bot/profit/hedgeGridProfit';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { sumOf } from '@/network/number/sums';
import { closingProceeds } from './closingProceeds';
import { calculation } from './fundsCalculation';

// What remains of a bot's funds if it closes its futures position now, by type of bot. The closing sheet shows this amount before
// the user confirms. `quote` is in the quote coin. The `fee` for closing is already deducted from it.

/** What closing a futures grid releases, also of one grid of a hedge. Negative if the loss exceeds its funds. */
export const gridProceeds = (grid: FuturesGridOrder, feeRate: number) => {
  const proceeds = closingProceeds(grid, { currentPrice: grid.latestPrice, feeRate }).toNumber();
  return { quote: proceeds, fee: Math.abs(grid.position * grid.latestPrice) * feeRate };
};

export const futuresGrid = calculation((bot: BotOf<'future_grid_v4'>, { futuresFee }) => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const { quote, fee } = gridProceeds(grid, futuresFee);
  // A bonus is returned to its provider.
  return { quote: isPaidByBonus(bot) ? quote - grid.quote_investment : quote, fee };
});

export const hedgeGrid = calculation(
  ({ exchangeGridV4FuturesHedgeGridOrder: hedge }: BotOf<'future_hedge_grid'>, { futuresFee }) => {
    const sides = [hedge.long, hedge.short].flatMap((side) => {
      if (!side) return [];
      // The remaining funds of a closed side have already been paid out. But if it has lost more than it had, the other side pays.
      return [
        side.isRunning
          ? gridProceeds(side, futuresFee)
          : { quote: Math.min(0, remainingFundsOfSide(side)), fee: 0 },
      ];
    });
    return {
      quote: hedge.extra_margin + sumOf(sides.map(({ quote }) => quote)),
      fee: sumOf(sides.map(({ fee }) => fee)),
    };
  },
);

export const futuresMartingale = calculation((bot: BotOf<'futures_martingale'>, { futuresFee }) => {
  const value = remainingValueOf(totalsOf(bot));
  // Fee on the position's value, which is the part of the balance that isn't quote coin.
  const fee = Math.abs(value - bot.exchangeMTGOrder.currentQuoteAmount) * futuresFee;
  return { quote: value - fee, fee };
});

type PositionBot = BotOf<'futures_smart_trade' | 'futures_lite'>;
/** Futures smart trades and one-click positions. */
export const position = calculation((bot: PositionBot, { futuresFee }) => {
  const { exchangeFSTOrder: order } = bot;
  const [openPosition] = order.portfolio;
  // What the trades have brought: −40 for a long that was bought for 40, 40 for a short that was sold for 40.
  const cashFlow = openPosition
    ? openPosition.amount_long + openPosition.amount_short + openPosition.amount_settle
    : 0;
  // With a profit of 5, that long is worth 45 now, and the short −35.
  const positionValue = order.unRealizedProfit - cashFlow;
  const fee = Math.abs(positionValue) * futuresFee;
  // `quote_amount` is the balance without the unrealized profit.
  const balance = order.quote_amount + order.unRealizedProfit - fee;
  // A bonus is returned to its provider.
  return { quote: isPaidByBonus(bot) ? balance - order.quote_invest : balance, fee };
});
