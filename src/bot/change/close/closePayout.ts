import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { byKind } from '@/bot/byKind';
import { botData } from '@/bot/card/life';
import { type ContainerBot, groupOf } from '@/bot/card/presentations/containers';
import { loanOf } from '@/bot/card/presentations/loanGrids';
import { spendingOf } from '@/bot/card/presentations/singleTrades';
import { gridCoinOf, gridOf, type SpotGridBot } from '@/bot/card/presentations/spotGrids';
import { amountDueToLeader } from '@/bot/copy/amountDueToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { sumOf } from '@/bot/profit/figures';
import { remainingFundsOfSide } from '@/bot/profit/futuresGridProfit';
import type { BotOf, ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { SmartTradeType } from '@/bot/terms';
import { amounts, defineRecord, id, list, numberFields, text, toNumberOrZero } from '@/network/answer/fields';
import { closeResult } from './closeResult';

const { TO_USDT, NOT_SELL } = BotOrderCloseModel;

/** Prices and fee rates for calculating a payout. `NaN` if unknown. */
export interface Rates {
  /** Of the traded pair. */
  price: number;
  /** Dollar price of the quote coin. */
  dollarPrice: number;
  /** Fee rates of the spot and futures markets, as fractions of the traded value. */
  spotFee: number;
  futuresFee: number;
  /** Margin that was added to an arbitrage. Undefined while loading. */
  addedMargin?: number;
}

/** An amount of a coin; `NaN` if unknown. */
export interface PayoutAmount {
  coin: string;
  amount: number;
}

/** Remaining funds of a bot after closing its positions and repaying its debts. */
interface Left {
  quote: number;
  /** Amount of the base coin. */
  base?: number;
  /** Value of further coins, in the quote coin. */
  coins?: number;
  /** Amounts of these coins. */
  held?: readonly PayoutAmount[];
  /** Fee for closing the positions, already deducted from the amounts. */
  fee?: number;
}

interface Calculation {
  /** Undefined if only the server can calculate it. */
  left: ((bot: ExchangeOrder, rates: Rates) => Left | undefined) | undefined;
  /** Coins are always paid out without selling them. */
  keepsCoins: boolean;
}
const calculation = <Bot extends ExchangeOrder>(
  left: ((bot: Bot, rates: Rates) => Left | undefined) | undefined,
  keepsCoins = false,
) => ({ left, keepsCoins });

const pairGrid = calculation((bot: SpotGridBot) => {
  const { baseAmount: base, quoteAmount: quote } = gridOf(bot);
  return { base, quote };
});

/** Debt including interest: the difference between all coins of the bot and its own. */
export const debtOf = (bot: ExchangeOrder): PayoutAmount | undefined => {
  const [loan, grid] = [loanOf(bot), gridOf(bot)];
  if (!loan || !grid) return undefined;
  const owed =
    loan.coin === bot.base
      ? grid.baseAmount - grid.latestBaseAmount
      : grid.quoteAmount - grid.latestQuoteAmount;
  return { coin: loan.coin, amount: owed };
};

/** Sells one coin to repay a debt in the other one. */
const lentGrid = calculation((bot: SpotGridBot, { price, spotFee }) => {
  const { latestBaseAmount: base, latestQuoteAmount: quote } = gridOf(bot);
  if (base < 0) {
    const cost = -base * price;
    return { base: 0, quote: quote - cost * (1 + spotFee), fee: cost * spotFee };
  }
  if (quote >= 0) return { base, quote };
  const sold = -quote / (1 - spotFee);
  return { base: base - sold / price, quote: 0, fee: sold * spotFee };
});

const gridResult = (grid: FuturesGridOrder, feeRate: number) => {
  const result = closeResult(grid, { currentPrice: grid.latestPrice, feeRate }).toNumber();
  return { quote: result, fee: Math.abs(grid.position * grid.latestPrice) * feeRate };
};

/** Current value of a bot with several coins. */
const balanceOf = ({ totalInvest, totalProfit }: { totalInvest: number; totalProfit: number }) =>
  totalInvest + totalProfit;

const heldOf = (coins: readonly { base: string; currentBaseAmount: number }[]): PayoutAmount[] =>
  coins.flatMap(({ base: coin, currentBaseAmount: amount }) => (amount === 0 ? [] : { coin, amount }));

const readPlan = defineRecord({
  ...numberFields('totalInvest', 'profit'),
  coins: list(defineRecord({ base: id(), ...numberFields('currentBaseAmount') })),
});
/** Uses the value calculated by the server. */
const purchases = calculation((bot) => {
  const { totalInvest, profit, coins } = readPlan(botData(bot));
  return { quote: 0, coins: totalInvest + profit, held: heldOf(coins) };
});

const readParts = defineRecord({
  side: text(),
  ...numberFields('total_volume', 'filled_amount', 'filled_value'),
});

const readOrder = defineRecord({
  side: text(),
  smart_type: text(),
  ...amounts('limit', 'amount', 'quantity', 'buy', 'buy_amount', 'trailing_percentage'),
});
/** Pending orders return their reserved funds. */
const waiting = calculation((bot, { spotFee }) => {
  const { side, limit, amount, quantity } = readOrder(botData(bot));
  const wanted = quantity || amount;
  if (side === 'sell') return { base: wanted, quote: 0 };
  return { quote: limit ? limit * wanted * (1 + spotFee) : Number.NaN };
}, true);
const plannedTrade = calculation((bot, { spotFee }) => {
  const spending = spendingOf(bot);
  if (spending !== undefined) return { quote: spending };
  const { buy, buy_amount: bought, amount, smart_type, trailing_percentage } = readOrder(botData(bot));
  if (bought) return { base: bought, quote: 0 };
  // If the order waits for the price to reverse, the purchase price can be higher.
  const maxPrice = smart_type === SmartTradeType.smart_trade_buy_only ? buy * (1 + trailing_percentage) : buy;
  return buy ? { quote: maxPrice * amount * (1 + spotFee) } : { base: amount, quote: 0 };
}, true);

type PositionBot = BotOf<'futures_smart_trade' | 'futures_lite'>;
const position = calculation(({ exchangeFSTOrder: order }: PositionBot, { futuresFee }) => {
  const [held] = order.portfolio;
  const paid = held ? held.amount_long + held.amount_short + held.amount_settle : 0;
  const fee = Math.abs(order.unRealizedProfit - paid) * futuresFee;
  return { quote: order.quote_amount + order.unRealizedProfit - fee, fee };
});

const group = calculation((bot: ContainerBot, { futuresFee }) => {
  const record = groupOf(bot);
  const { quote_type: coin = 'USDT', sub_order_list: bots } = record;
  const running = bots.filter(({ order_status }) => order_status === 'open');
  // Payouts in different coins have no sum.
  if (running.some(({ quote = coin }) => quote !== coin)) return { quote: Number.NaN };
  const worth = record.quote_type_investment + record.totalProfit;
  const fee = sumOf(running.map(({ positionValue }) => positionValue)) * futuresFee;
  const coins = sumOf(running.map(({ coinsWorth }) => coinsWorth));
  return { quote: worth - coins - fee, coins, fee };
});

const readLoan = defineRecord(numberFields('init_amount', 'issue_profit_amount', 'current_apy'));

/** The result of the last round is unknown until it ends. */
const unknownPayout = calculation(undefined);

/** Remaining funds by bot type. A missing type is a compile error. */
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
  gridLoan: lentGrid,
  gridLeverage: lentGrid,
  gridLeverageShort: lentGrid,
  future_grid_v4: calculation((bot, { futuresFee }) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    const { quote, fee } = gridResult(grid, futuresFee);
    // A bonus is returned to its provider.
    return { quote: isPaidByBonus(bot) ? quote - grid.quote_investment : quote, fee };
  }),
  future_hedge_grid: calculation(({ exchangeGridV4FuturesHedgeGridOrder: hedge }, { futuresFee }) => {
    const sides = [hedge.long, hedge.short].flatMap((side) => {
      if (!side) return [];
      // A closed side can have lost more than its own funds, which the other side covers.
      return [
        side.isRunning
          ? gridResult(side, futuresFee)
          : { quote: Math.min(0, remainingFundsOfSide(side)), fee: 0 },
      ];
    });
    return {
      quote: hedge.extra_margin + sumOf(sides.map(({ quote }) => quote)),
      fee: sumOf(sides.map(({ fee }) => fee)),
    };
  }),
  martingale: calculation(({ exchangeMTGOrder: record }) => {
    const { currentQuoteAmount: quote, coins } = record;
    return { quote, coins: balanceOf(record) - quote, held: heldOf(coins) };
  }),
  futures_martingale: calculation(({ exchangeMTGOrder: record }, { futuresFee }) => {
    // Fee on the position's value, which is the part of the balance that isn't quote coin.
    const fee = Math.abs(balanceOf(record) - record.currentQuoteAmount) * futuresFee;
    return { quote: balanceOf(record) - fee, fee };
  }),
  smart_rebalance: calculation(({ exchangeSROrder: record }) => {
    const { currentQuoteAmount: quote, coins } = record;
    return { quote, coins: balanceOf(record) - quote, held: heldOf(coins) };
  }),
  smart_copy: calculation(({ exchangeSCOrder: record }, { futuresFee, price }) => {
    const worth = record.quoteOriginalInvestment + record.totalProfit;
    if (record.trade_type !== 'futures') {
      const { currentQuoteAmount: quote, coins } = record;
      return { quote, coins: worth - quote, held: heldOf(coins) };
    }
    const fee =
      sumOf(record.coins.map(({ qty_long, qty_short }) => qty_long + qty_short)) * price * futuresFee;
    return { quote: worth - fee, fee };
  }),
  aip: purchases,
  enhanced_aip: purchases,
  twap: calculation((bot, { spotFee }) => {
    const { side, total_volume, filled_amount, filled_value } = readParts(botData(bot));
    return side === 'sell'
      ? { base: total_volume - filled_amount, quote: filled_value * (1 - spotFee) }
      : { base: filled_amount, quote: total_volume - filled_value * (1 + spotFee) };
  }, true),
  fsa: calculation(({ exchangeFSAOrder: legs }, { price, futuresFee }) => {
    const { spotPosition, spotOpenPrice, swapPosition, swapOpenPrice, unRealizedProfit } = legs;
    const coins = spotPosition * price;
    const swapGain = unRealizedProfit - (coins - spotPosition * spotOpenPrice);
    const fee = Math.abs(swapPosition * swapOpenPrice + swapGain) * futuresFee;
    return { coins, quote: legs.swapInitMargin + swapGain - fee, fee };
  }),
  cm_fsa: calculation((bot, { futuresFee }) => {
    const legs = bot.exchangeCMFSAOrder;
    const takenOut = toNumberOrZero(botData(bot).profit_withdrawn);
    const worth = legs.investment + legs.totalProfit - takenOut;
    const quote = legs.realizedFundingFeeValue - takenOut;
    const fee = legs.spotPosition * legs.spotOpenPrice * futuresFee;
    return { quote, coins: worth - quote - fee, fee };
  }),
  // The server uses the price limits of its trades, and counts everything in the base coin.
  reverse_fsa: calculation(({ exchangeReverseFSAOrder: legs }) => {
    const { investment, profit, accumulatedFee } = legs;
    return { base: investment + profit + accumulatedFee, quote: 0 };
  }, true),
  stopLimit: waiting,
  stop_limit_pro: waiting,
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
    const { init_amount, issue_profit_amount, current_apy } = readLoan(botData(bot));
    const lent = init_amount + issue_profit_amount;
    // Lent for one day at a time, with interest until the end of that day.
    const interest = (lent * current_apy) / 365;
    return { quote: lent + interest, fee: -interest };
  }),
});

export interface ClosePayout {
  sums: readonly PayoutAmount[];
  /** Fees for selling and closing, in the quote coin. */
  fee: number;
}

/** The leader's final share of a copy, in the quote coin. */
const owedOf = (bot: ExchangeOrder, fee: number, { price }: Rates): number => {
  const grid = gridOf(bot);
  const isInBase = grid !== undefined && gridCoinOf(bot, grid) === bot.base;
  const owed = amountDueToLeader(bot, isInBase ? fee / price : fee) ?? Number.NaN;
  return isInBase && owed ? owed * price : owed;
};

const payoutOf = (coin: string, amount: number): PayoutAmount => ({ coin, amount: Math.max(0, amount) });

/** Payout without selling coins. The leader's share is taken from the quote coin first, then from the coins. */
const unsold = (bot: ExchangeOrder, left: Left, rates: Rates): ClosePayout => {
  const { base = 0, quote, coins = 0, held = [], fee = 0 } = left;
  const owed = owedOf(bot, fee, rates);
  const rest = Math.max(0, owed - quote);
  if (coins !== 0) {
    // Unknown if the leader gets part of several coins.
    const isTold = held.length > 0 && rest === 0;
    return {
      sums: isTold ? [...held, ...(quote > owed ? [payoutOf(bot.quote, quote - owed)] : [])] : [],
      fee,
    };
  }
  return {
    sums: [
      ...(base !== 0 ? [payoutOf(bot.base, base - (rest && rest / rates.price))] : []),
      ...(quote !== 0 ? [payoutOf(bot.quote, quote - owed)] : []),
    ],
    fee,
  };
};

/** Payout of older grids that are counted in the base coin. */
const inBase = (bot: ExchangeOrder, { base = 0, quote, fee = 0 }: Left, rates: Rates): ClosePayout => {
  const { price, spotFee } = rates;
  const bought = quote / (1 + spotFee);
  const fees = fee + quote - bought;
  return { sums: [payoutOf(bot.base, base + (bought - owedOf(bot, fees, rates)) / price)], fee: fees };
};

/**
 * Payout of a running bot if it is closed now, by coin: after fees, interest, loans and the leader's share. Undefined if only the
 * server can calculate it.
 */
export const closePayout = (
  bot: ExchangeOrder,
  rates: Rates,
  way: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
): ClosePayout | undefined => {
  const { left, keepsCoins } = calculations(bot.orderType) ?? unknownPayout;
  const remaining = left?.(bot, rates);
  if (!remaining) return undefined;
  if (keepsCoins || way === NOT_SELL) return unsold(bot, remaining, rates);
  const grid = gridOf(bot);
  if (grid && gridCoinOf(bot, grid) === bot.base && way !== TO_USDT) return inBase(bot, remaining, rates);
  const { base = 0, quote, coins = 0, fee: closing = 0 } = remaining;
  const sold = (base && base * rates.price) + coins;
  const sale = sold && sold * rates.spotFee;
  const exchange = way === TO_USDT ? (quote + sold - sale) * rates.spotFee : 0;
  const fee = closing + sale + exchange;
  const result = quote + sold - sale - exchange - owedOf(bot, fee, rates);
  return {
    sums: [way === TO_USDT ? payoutOf('USDT', result * rates.dollarPrice) : payoutOf(bot.quote, result)],
    fee,
  };
};

/** Result of closing one grid of a hedge. Negative if it has lost funds of the other one. */
export const sideResult = (
  { exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder,
  side: HedgeSide,
  { futuresFee }: Rates,
) => {
  const grid = hedge?.[side];
  return grid && gridResult(grid, futuresFee);
};

/** Payout of closing one grid of a hedge while the other one continues. */
export const sidePayout = (bot: ExchangeOrder, side: HedgeSide, rates: Rates): ClosePayout | undefined => {
  const result = sideResult(bot, side, rates);
  return result && { sums: [payoutOf(bot.quote, result.quote)], fee: result.fee };
};
