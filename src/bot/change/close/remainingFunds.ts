import { byBotType } from '@/bot/byBotType';
import { botData } from '@/bot/card/botState';
import { coinsOfPlan } from '@/bot/detail/balances';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { isFuturesCopy } from '@/bot/read/smartCopyRecord';
import { defineRecord, numbersOrNaN } from '@/network/answer/fields';
import { sumOf } from '@/network/number/sums';
import { calculation, type Calculation } from './fundsCalculation';
import { arbitrage, coinMarginedArbitrage, reverseArbitrage } from './fundsOfArbitrages';
import { futuresGrid, futuresMartingale, hedgeGrid, position } from './fundsOfFutures';
import { group } from './fundsOfGroups';
import { gridWithLoan } from './fundsOfLoanGrids';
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

interface Basket {
  coins: readonly { base: string; currentBaseAmount: number }[];
  currentQuoteAmount: number;
}
/** Bots that hold several coins, and a balance of the quote coin. */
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

/** Copies the trades of signals, either with coins or with a futures position. */
const signalCopy = calculation((bot: BotOf<'smart_copy'>, { futuresFee, price }) => {
  const record = bot.exchangeSCOrder;
  if (!isFuturesCopy(record)) return basketFunds(bot, record);
  // Futures copies trade a single pair. Quantities of shorts are negative.
  const size = sumOf(record.coins.map(({ qty_long, qty_short }) => Math.abs(qty_long + qty_short)));
  const fee = size * price * futuresFee;
  return { quote: remainingValueOf(totalsOf(bot)) - fee, fee };
});

const readLending = defineRecord(numbersOrNaN('init_amount', 'issue_profit_amount', 'current_apy'));
/** Lends money for one day at a time, with interest until the end of that day. */
const lending = calculation((bot) => {
  const { init_amount, issue_profit_amount, current_apy } = readLending(botData(bot));
  const lentAmount = init_amount + issue_profit_amount;
  const interest = (lentAmount * current_apy) / 365;
  // Interest counts as a negative fee.
  return { quote: lentAmount + interest, fee: -interest };
});

/** For bots whose result is unknown until their current trade or investment has ended. */
const unknownPayout = calculation(undefined);

/** A missing type is a compile error. */
const calculations = byBotType<Calculation>({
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
  smart_copy: signalCopy,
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
  bitfinex_certificate: lending,
});

/** How to calculate the remaining funds of a bot type. */
export const fundsCalculationOf = (type: string): Calculation => calculations(type) ?? unknownPayout;
