import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { remainingFundsOfSide } from '@/bot/profit/hedgeGridProfit';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { BotOf } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { sumOf } from '@/network/number/sums';
import { closingProceeds } from './closingProceeds';
import { calculation } from './fundsCalculation';

// What remains of a bot's funds if it closes its futures position now, by type of bot. The closing sheet shows this amount before
// the user confirms. `quote` is an amount of the quote coin, after the `fee` for closing. `coinsValue` is the value of the coins
// that the bot also holds, in the quote coin.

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
  const cashFlow = openPosition
    ? openPosition.amount_long + openPosition.amount_short + openPosition.amount_settle
    : 0;
  // The cash flow is the cost of the position, as a negative amount. Bought for 40, and with a profit of 5, it is worth 5 − (−40).
  const fee = Math.abs(order.unRealizedProfit - cashFlow) * futuresFee;
  const balance = order.quote_amount + order.unRealizedProfit - fee;
  return { quote: isPaidByBonus(bot) ? balance - order.quote_invest : balance, fee };
});

/** Holds a coin, and is short in the same amount of its perpetual. */
export const arbitrage = calculation(({ exchangeFSAOrder: legs }: BotOf<'fsa'>, { price, futuresFee }) => {
  const { spotPosition, spotOpenPrice, swapPosition, swapOpenPrice, unRealizedProfit } = legs;
  const coinsValue = spotPosition * price;
  // Servers call the perpetual "swap". The rest of the unrealized profit belongs to the coins.
  const swapProfit = unRealizedProfit - (coinsValue - spotPosition * spotOpenPrice);
  // Entry value and profit add up to the perpetual's current value, for which the fee is paid.
  const fee = Math.abs(swapPosition * swapOpenPrice + swapProfit) * futuresFee;
  // `swapInitMargin` is the current margin balance, despite its name.
  return { coinsValue, quote: legs.swapInitMargin + swapProfit - fee, fee };
});

export const coinMarginedArbitrage = calculation((bot: BotOf<'cm_fsa'>, { futuresFee }) => {
  const legs = bot.exchangeCMFSAOrder;
  const totals = totalsOf(bot);
  // Funding payments arrive in coins, some of which were sold. These are the proceeds that the user hasn't withdrawn.
  const quote = legs.realizedFundingFeeValue - (totals?.withdrawnProfit ?? 0);
  // Coin-margined contracts have a fixed dollar value. Closing them costs a fee for that value, whatever the current price.
  const fee = legs.spotPosition * legs.spotOpenPrice * futuresFee;
  return { quote, coinsValue: remainingValueOf(totals) - quote - fee, fee };
});

/** Counted in the base coin. Leaves out price differences, whose estimate is displayed separately. */
export const reverseArbitrage = calculation(
  ({ exchangeReverseFSAOrder: legs }: BotOf<'reverse_fsa'>) => {
    const { investment, profit, accumulatedFee } = legs;
    // `accumulatedFee` is negative.
    return { base: investment + profit + accumulatedFee, quote: 0 };
  },
  { keepsCoins: true },
);
