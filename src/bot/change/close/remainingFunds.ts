import { byKind } from '@/bot/byKind';
import { botData } from '@/bot/card/botState';
import { type ContainerBot, groupOf } from '@/bot/card/presentations/containers';
import { loanOf } from '@/bot/card/presentations/loanGrids';
import { coinsOfPlan } from '@/bot/detail/balances';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { defineRecord, numbersOrNaN } from '@/network/answer/fields';
import { sumOf } from '@/network/number/sums';
import { calculation, type Calculation, type PayoutAmount } from './fundsCalculation';
import {
  arbitrage,
  coinMarginedArbitrage,
  futuresGrid,
  futuresMartingale,
  hedgeGrid,
  position,
  reverseArbitrage,
} from './fundsOfFutures';
import { pendingOrder, plannedTrade, twap } from './fundsOfOrders';

// Estimates what a bot still has after closing its positions and repaying its debts, by type of bot. From this, `expectedPayout`
// calculates the payout: it deducts the leader's share, and sells the coins unless the user keeps them. The results have these
// fields:
// - `quote`, `base`: amounts of the pair's two coins
// - `coinsValue`: value of further coins, in the quote coin, and `coinBalances`: their amounts
// - `fee`: for closing, already deducted from the amounts

const pairGrid = calculation((bot: SpotGridBot) => {
  const { baseAmount: base, quoteAmount: quote } = gridOf(bot);
  return { base, quote };
});

/** Debt including interest: the difference between all coins of the bot and its own. */
export const debtOf = (bot: ExchangeOrder): PayoutAmount | undefined => {
  const [loan, grid] = [loanOf(bot), gridOf(bot)];
  if (!loan || !grid) return undefined;
  // `baseAmount` and `quoteAmount` include borrowed coins, `latestBaseAmount` and `latestQuoteAmount` don't.
  const amountDue =
    loan.coin === bot.base
      ? grid.baseAmount - grid.latestBaseAmount
      : grid.quoteAmount - grid.latestQuoteAmount;
  return { coin: loan.coin, amount: amountDue };
};

/** Grids that trade with borrowed coins. When they close, they sell one coin to repay the debt in the other one. */
const gridWithLoan = calculation((bot: SpotGridBot, { price, spotFee }) => {
  // Balances without the borrowed coins. One is negative if the grid has less of this coin than it owes.
  const { latestBaseAmount: base, latestQuoteAmount: quote } = gridOf(bot);
  if (base < 0) {
    // Buys the missing coins, and pays the fee in addition.
    const cost = -base * price;
    return { base: 0, quote: quote - cost * (1 + spotFee), fee: cost * spotFee };
  }
  if (quote >= 0) return { base, quote };
  // Sells coins for the missing amount and the fee, which is deducted from the proceeds.
  const soldValue = -quote / (1 - spotFee);
  return { base: base - soldValue / price, quote: 0, fee: soldValue * spotFee };
});

interface Basket {
  coins: readonly { base: string; currentBaseAmount: number }[];
  currentQuoteAmount: number;
}
const basketFunds = (bot: ExchangeOrder, { coins, currentQuoteAmount: quote }: Basket) => ({
  quote,
  coinsValue: remainingValueOf(totalsOf(bot)) - quote,
  coinBalances: coins.flatMap(({ base: coin, currentBaseAmount: amount }) =>
    amount === 0 ? [] : { coin, amount },
  ),
});

/** Recurring plans hold nothing but the purchased coins. */
const purchases = calculation((bot) => ({
  quote: 0,
  coinsValue: remainingValueOf(totalsOf(bot)),
  coinBalances: coinsOfPlan(bot).filter(({ amount }) => amount !== 0),
}));

/** Several bots that close together. */
const group = calculation((bot: ContainerBot, { futuresFee, paidByBonus = [] }) => {
  const record = groupOf(bot);
  const { quote_type: coin = 'USDT', sub_order_list: bots } = record;
  const runningBots = bots.filter(({ order_status }) => order_status === 'open');
  // Payouts in different coins have no sum.
  if (runningBots.some(({ quote = coin }) => quote !== coin)) return { quote: Number.NaN };
  const fee = sumOf(runningBots.map(({ positionValue }) => positionValue)) * futuresFee;
  const coinsValue = sumOf(runningBots.map(({ coinsValue: value }) => value));
  // Some bots were paid for by a bonus. The user keeps their profit. The bonus is returned to its provider, less any loss.
  const returnedBonus = sumOf(
    runningBots
      .filter(({ hm_order_id: id }) => paidByBonus.includes(id))
      .map(
        ({ quote_type_investment: invested, totalProfit, positionValue }) =>
          invested + Math.min(0, totalProfit - positionValue * futuresFee),
      ),
  );
  return { quote: remainingValueOf(totalsOf(bot)) - returnedBonus - coinsValue - fee, coinsValue, fee };
});

const readLending = defineRecord(numbersOrNaN('init_amount', 'issue_profit_amount', 'current_apy'));

/** For bots whose result is unknown until their current trade or investment has ended. */
const unknownPayout = calculation(undefined);

/** A missing type is a compile error. */
const calculations = byKind<Calculation>({
  grid: pairGrid,
  gridClassic: pairGrid,
  gridPro: pairGrid,
  gridV3: pairGrid,
  gridV4: pairGrid,
  grid_v5: pairGrid,
  ig: pairGrid,
  gridShort: pairGrid,
  gridFuture: pairGrid,
  gridLoan: gridWithLoan,
  gridLeverage: gridWithLoan,
  gridLeverageShort: gridWithLoan,
  future_grid_v4: futuresGrid,
  future_hedge_grid: hedgeGrid,
  martingale: calculation((bot) => basketFunds(bot, bot.exchangeMTGOrder)),
  futures_martingale: futuresMartingale,
  smart_rebalance: calculation((bot) => basketFunds(bot, bot.exchangeSROrder)),
  smart_copy: calculation((bot, { futuresFee, price }) => {
    const record = bot.exchangeSCOrder;
    if (!isFuturesCopy(record)) return basketFunds(bot, record);
    // Futures copies trade a single pair. Quantities of shorts are negative.
    const size = sumOf(record.coins.map(({ qty_long, qty_short }) => Math.abs(qty_long + qty_short)));
    const fee = size * price * futuresFee;
    return { quote: remainingValueOf(totalsOf(bot)) - fee, fee };
  }),
  aip: purchases,
  enhanced_aip: purchases,
  twap,
  fsa: arbitrage,
  cm_fsa: coinMarginedArbitrage,
  reverse_fsa: reverseArbitrage,
  stopLimit: pendingOrder,
  stop_limit_pro: pendingOrder,
  trailingStop: plannedTrade,
  trailingBuy: unknownPayout,
  trailingSell: unknownPayout,
  smartTrade: plannedTrade,
  futures_smart_trade: position,
  futures_lite: position,
  order_group: group,
  copy_bot: group,
  dual_auto: unknownPayout,
  bitfinex_certificate: calculation((bot) => {
    const { init_amount, issue_profit_amount, current_apy } = readLending(botData(bot));
    const lentAmount = init_amount + issue_profit_amount;
    // Lent for one day at a time, with interest until the end of that day.
    const interest = (lentAmount * current_apy) / 365;
    // Interest counts as a negative fee.
    return { quote: lentAmount + interest, fee: -interest };
  }),
});

/** How to calculate the remaining funds of a bot type. */
export const fundsCalculationOf = (type: string): Calculation => calculations(type) ?? unknownPayout;
