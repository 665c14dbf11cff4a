import { byKind } from '@/bot/byKind';
import { botData } from '@/bot/card/botState';
import { type ContainerBot, groupOf } from '@/bot/card/presentations/containers';
import { loanOf } from '@/bot/card/presentations/loanGrids';
import { spendingOf } from '@/bot/card/presentations/singleTrades';
import { coinsOfPlan } from '@/bot/detail/balances';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { remainingFundsOfSide } from '@/bot/profit/hedgeGridProfit';
import { remainingValueOf, totalsOf } from '@/bot/profit/totals';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { isFuturesCopy } from '@/bot/read/portfolioRecord';
import { SmartTradeType } from '@/bot/terms';
import { defineRecord, numbersOrNaN, numbersOrZero, text, texts } from '@/network/answer/fields';
import { sumOf } from '@/network/number/sums';
import { closingProceeds } from './closingProceeds';

// What a bot still has after closing its positions and repaying its debts, by type. `expectedPayout` sells the coins among it, and
// deducts the leader's share.

/** Prices and fee rates for calculating a payout. `NaN` if unknown. */
export interface Rates {
  /** Of the traded pair. */
  price: number;
  /** Dollar price of the quote coin. */
  dollarPrice: number;
  /** Fee rates of the spot and futures markets, as fractions of the traded value. The orders of bots pay the maker's rate. */
  spotFee: number;
  /** Rate that pending orders reserve, as they can trade immediately. */
  spotTakerFee: number;
  futuresFee: number;
  /** Margin that was added to an arbitrage. Only displayed, as the payout includes it anyway. Undefined while loading. */
  addedMargin?: number;
  /** Ids of bots that are paid for by a bonus. Only used for groups, whose record omits it. Undefined while loading. */
  paidByBonus?: readonly (string | undefined)[];
}

/** An amount of a coin; `NaN` if unknown. */
export interface PayoutAmount {
  coin: string;
  amount: number;
}

export interface RemainingFunds {
  quote: number;
  /** Amount of the base coin. */
  base?: number;
  /** Value of further coins, in the quote coin. */
  coinsValue?: number;
  /** Amounts of these coins. */
  coinBalances?: readonly PayoutAmount[];
  /** Fee for closing the positions, already deducted from the amounts. */
  fee?: number;
}

interface Calculation {
  /** Undefined if only the server can calculate it. */
  remainingFunds: ((bot: ExchangeOrder, rates: Rates) => RemainingFunds | undefined) | undefined;
  /** Coins are always paid out without selling them. */
  keepsCoins: boolean;
}
const calculation = <Bot extends ExchangeOrder>(
  remainingFunds: ((bot: Bot, rates: Rates) => RemainingFunds | undefined) | undefined,
  { keepsCoins = false } = {},
) => ({ remainingFunds, keepsCoins });

const pairGrid = calculation((bot: SpotGridBot) => {
  const { baseAmount: base, quoteAmount: quote } = gridOf(bot);
  return { base, quote };
});

/** Debt including interest: the difference between all coins of the bot and its own. */
export const debtOf = (bot: ExchangeOrder): PayoutAmount | undefined => {
  const [loan, grid] = [loanOf(bot), gridOf(bot)];
  if (!loan || !grid) return undefined;
  const amountDue =
    loan.coin === bot.base
      ? grid.baseAmount - grid.latestBaseAmount
      : grid.quoteAmount - grid.latestQuoteAmount;
  return { coin: loan.coin, amount: amountDue };
};

/** Sells one coin to repay a debt in the other one. */
const gridWithLoan = calculation((bot: SpotGridBot, { price, spotFee }) => {
  // Balances without the borrowed coins. The coin with the debt is negative.
  const { latestBaseAmount: base, latestQuoteAmount: quote } = gridOf(bot);
  if (base < 0) {
    const cost = -base * price;
    return { base: 0, quote: quote - cost * (1 + spotFee), fee: cost * spotFee };
  }
  if (quote >= 0) return { base, quote };
  const soldValue = -quote / (1 - spotFee);
  return { base: base - soldValue / price, quote: 0, fee: soldValue * spotFee };
});

/** What closing a futures grid releases, also of one grid of a hedge. Negative if the loss exceeds its funds. */
export const gridProceeds = (grid: FuturesGridOrder, feeRate: number) => {
  const proceeds = closingProceeds(grid, { currentPrice: grid.latestPrice, feeRate }).toNumber();
  return { quote: proceeds, fee: Math.abs(grid.position * grid.latestPrice) * feeRate };
};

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

const purchases = calculation((bot) => ({
  quote: 0,
  coinsValue: remainingValueOf(totalsOf(bot)),
  coinBalances: coinsOfPlan(bot).filter(({ amount }) => amount !== 0),
}));

const readTwap = defineRecord({
  side: text(),
  ...numbersOrNaN('total_volume', 'filled_amount', 'filled_value'),
});

/** The type decides whether an order has an `amount` or a `quantity`. `buy` is a price, `buy_amount` the coins bought so far. */
const readOrder = defineRecord({
  ...texts('side', 'type'),
  smart_type: text(),
  ...numbersOrZero('limit', 'amount', 'quantity', 'buy', 'buy_amount', 'trailing_percentage'),
  ...numbersOrZero('filled_amount', 'filled_value'),
});
/** Pending orders return the funds that are reserved for their open part. */
const pendingOrder = calculation(
  (bot, { spotTakerFee }) => {
    const { side, type, limit, amount, quantity, filled_amount, filled_value } = readOrder(botData(bot));
    const orderSize = (quantity || amount) - filled_amount;
    if (side === 'sell') return { base: orderSize, quote: 0 };
    // Market purchases have no limit price. Their quantity is the amount to spend.
    if (type === 'market' && quantity) return { quote: quantity - filled_value };
    return { quote: limit ? limit * orderSize * (1 + spotTakerFee) : Number.NaN };
  },
  { keepsCoins: true },
);
const plannedTrade = calculation(
  (bot, { spotFee }) => {
    const spending = spendingOf(bot);
    if (spending !== undefined) return { quote: spending };
    const { buy, buy_amount: bought, amount, smart_type, trailing_percentage } = readOrder(botData(bot));
    if (bought) return { base: bought, quote: 0 };
    // If the order waits for the price to reverse, the purchase price can be higher by this fraction.
    const maxPrice =
      smart_type === SmartTradeType.smart_trade_buy_only ? buy * (1 + trailing_percentage) : buy;
    // Orders that only sell have no purchase price.
    return buy ? { quote: maxPrice * amount * (1 + spotFee) } : { base: amount, quote: 0 };
  },
  { keepsCoins: true },
);

type PositionBot = BotOf<'futures_smart_trade' | 'futures_lite'>;
const position = calculation((bot: PositionBot, { futuresFee }) => {
  const { exchangeFSTOrder: order } = bot;
  const [openPosition] = order.portfolio;
  const cashFlow = openPosition
    ? openPosition.amount_long + openPosition.amount_short + openPosition.amount_settle
    : 0;
  // The unrealized profit minus the cash flow is the current value of the position.
  const fee = Math.abs(order.unRealizedProfit - cashFlow) * futuresFee;
  const balance = order.quote_amount + order.unRealizedProfit - fee;
  return { quote: isPaidByBonus(bot) ? balance - order.quote_invest : balance, fee };
});

const group = calculation((bot: ContainerBot, { futuresFee, paidByBonus = [] }) => {
  const record = groupOf(bot);
  const { quote_type: coin = 'USDT', sub_order_list: bots } = record;
  const runningBots = bots.filter(({ order_status }) => order_status === 'open');
  // Payouts in different coins have no sum.
  if (runningBots.some(({ quote = coin }) => quote !== coin)) return { quote: Number.NaN };
  const fee = sumOf(runningBots.map(({ positionValue }) => positionValue)) * futuresFee;
  const coinsValue = sumOf(runningBots.map(({ coinsValue: value }) => value));
  // What is left of a bonus is returned to its provider.
  const returned = sumOf(
    runningBots
      .filter(({ hm_order_id: id }) => paidByBonus.includes(id))
      .map(
        ({ quote_type_investment: invested, totalProfit, positionValue }) =>
          invested + Math.min(0, totalProfit - positionValue * futuresFee),
      ),
  );
  return { quote: remainingValueOf(totalsOf(bot)) - returned - coinsValue - fee, coinsValue, fee };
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
  future_grid_v4: calculation((bot, { futuresFee }) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    const { quote, fee } = gridProceeds(grid, futuresFee);
    // A bonus is returned to its provider.
    return { quote: isPaidByBonus(bot) ? quote - grid.quote_investment : quote, fee };
  }),
  future_hedge_grid: calculation(({ exchangeGridV4FuturesHedgeGridOrder: hedge }, { futuresFee }) => {
    const sides = [hedge.long, hedge.short].flatMap((side) => {
      if (!side) return [];
      // A closed side can have lost more than its own funds, which the other side covers.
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
  }),
  martingale: calculation((bot) => basketFunds(bot, bot.exchangeMTGOrder)),
  futures_martingale: calculation((bot, { futuresFee }) => {
    const value = remainingValueOf(totalsOf(bot));
    // Fee on the position's value, which is the part of the balance that isn't quote coin.
    const fee = Math.abs(value - bot.exchangeMTGOrder.currentQuoteAmount) * futuresFee;
    return { quote: value - fee, fee };
  }),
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
  twap: calculation(
    (bot, { spotFee }) => {
      // `total_volume`: the coins to sell, or the amount of the quote coin to spend.
      const { side, total_volume, filled_amount, filled_value } = readTwap(botData(bot));
      return side === 'sell'
        ? { base: total_volume - filled_amount, quote: filled_value * (1 - spotFee) }
        : { base: filled_amount, quote: total_volume - filled_value * (1 + spotFee) };
    },
    { keepsCoins: true },
  ),
  fsa: calculation(({ exchangeFSAOrder: legs }, { price, futuresFee }) => {
    const { spotPosition, spotOpenPrice, swapPosition, swapOpenPrice, unRealizedProfit } = legs;
    const coinsValue = spotPosition * price;
    // Servers call the perpetual "swap". The rest of the unrealized profit belongs to the coins.
    const swapProfit = unRealizedProfit - (coinsValue - spotPosition * spotOpenPrice);
    const fee = Math.abs(swapPosition * swapOpenPrice + swapProfit) * futuresFee;
    // `swapInitMargin` is the current margin balance, despite its name.
    return { coinsValue, quote: legs.swapInitMargin + swapProfit - fee, fee };
  }),
  cm_fsa: calculation((bot, { futuresFee }) => {
    const legs = bot.exchangeCMFSAOrder;
    const totals = totalsOf(bot);
    // Proceeds of sold funding that the user hasn't withdrawn.
    const quote = legs.realizedFundingFeeValue - (totals?.withdrawnProfit ?? 0);
    // Coin-margined contracts have a fixed dollar value, so the closing fee depends on the opening price.
    const fee = legs.spotPosition * legs.spotOpenPrice * futuresFee;
    return { quote, coinsValue: remainingValueOf(totals) - quote - fee, fee };
  }),
  // Counted in the base coin. Leaves out price differences, whose estimate is displayed separately.
  reverse_fsa: calculation(
    ({ exchangeReverseFSAOrder: legs }) => {
      const { investment, profit, accumulatedFee } = legs;
      // `accumulatedFee` is negative.
      return { base: investment + profit + accumulatedFee, quote: 0 };
    },
    { keepsCoins: true },
  ),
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
