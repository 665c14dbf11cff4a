import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { byKind } from '@/bot/byKind';
import { loanOf } from '@/bot/card/faces/loanGrids';
import { spendingOf } from '@/bot/card/faces/singleTrades';
import { coinOfGrid, gridOf } from '@/bot/card/faces/spotGrids';
import { botData } from '@/bot/card/life';
import { owedToLeader } from '@/bot/copy/owedToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { sumOf } from '@/bot/profit/figures';
import { leftBySide } from '@/bot/profit/futuresGridProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { FuturesGridOrder } from '@/bot/read/futuresGridRecord';
import { SmartTradeType } from '@/bot/terms';
import { amounts, defineRecord, figures, id, list, numberOf, text } from '@/network/answer/fields';
import { closeResult } from './closeResult';

const { TO_USDT, NOT_SELL } = BotOrderCloseModel;

/** By what closing a bot is reckoned; no number while something isn't known. */
export interface Rates {
  /** Of the traded pair. */
  price: number;
  /** Of the quote coin. */
  dollarPrice: number;
  /** What the spot market takes of a sale, and the perpetual market of a position: parts of their value. */
  spotFee: number;
  futuresFee: number;
  /** Of an arbitrage: what was added under its perpetual; nothing until that is told. */
  addedMargin?: number;
}

/** So much of a coin; no number where that isn't known. */
export interface Sum {
  coin: string;
  amount: number;
}

/** What a bot has once its positions are closed and its debts are paid. */
interface Left {
  quote: number;
  /** Of the pair's other coin. */
  base?: number;
  /** What further coins are worth, in the quote coin. */
  coins?: number;
  /** How much it holds of each of them. */
  held?: readonly Sum[];
  /** What closing its positions has cost: the rest is without it. */
  fee?: number;
}

interface Ending {
  /** Nothing where only its server knows. */
  left: ((bot: ExchangeOrder, rates: Rates) => Left | undefined) | undefined;
  /** It gives its coins back as they are. */
  keepsCoins: boolean;
}
const ending = (left: Ending['left'], keepsCoins = false): Ending => ({ left, keepsCoins });

const pairGrid = ending((bot) => {
  const grid = gridOf(bot);
  return grid && { base: grid.baseAmount, quote: grid.quoteAmount };
});

/** What it owes, with the interest up to now, is what it holds beyond its own. */
export const debtOf = (bot: ExchangeOrder): Sum | undefined => {
  const [loan, grid] = [loanOf(bot), gridOf(bot)];
  if (!loan || !grid) return undefined;
  const owed =
    loan.coin === bot.base
      ? grid.baseAmount - grid.latestBaseAmount
      : grid.quoteAmount - grid.latestQuoteAmount;
  return { coin: loan.coin, amount: owed };
};

/** Where it has too little of the coin that it owes, it trades the other one for it. */
const lentGrid = ending((bot, { price, spotFee }) => {
  const grid = gridOf(bot);
  if (!grid) return undefined;
  const { latestBaseAmount: base, latestQuoteAmount: quote } = grid;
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

/** A basket's gain is reckoned from all that it holds. */
const balanceOf = ({ totalInvest, totalProfit }: { totalInvest: number; totalProfit: number }) =>
  totalInvest + totalProfit;

const heldOf = (coins: readonly { base: string; currentBaseAmount: number }[]): Sum[] =>
  coins.flatMap(({ base: coin, currentBaseAmount: amount }) => (amount === 0 ? [] : { coin, amount }));

const readPlan = defineRecord({
  ...figures('totalInvest', 'profit'),
  coins: list(defineRecord({ base: id(), ...figures('currentBaseAmount') })),
});
/** Its server values it. */
const purchases = ending((bot) => {
  const { totalInvest, profit, coins } = readPlan(botData(bot));
  return { quote: 0, coins: totalInvest + profit, held: heldOf(coins) };
});

const readParts = defineRecord({
  side: text(),
  ...figures('total_volume', 'filled_amount', 'filled_value'),
});

const readOrder = defineRecord({
  side: text(),
  smart_type: text(),
  ...amounts('limit', 'amount', 'quantity', 'buy', 'buy_amount', 'trailing_percentage'),
});
/** One that waits gives back what was set aside for it. */
const waiting = ending((bot, { spotFee }) => {
  const { side, limit, amount, quantity } = readOrder(botData(bot));
  const wanted = quantity || amount;
  if (side === 'sell') return { base: wanted, quote: 0 };
  return { quote: limit ? limit * wanted * (1 + spotFee) : Number.NaN };
}, true);
const plannedTrade = ending((bot, { spotFee }) => {
  const spending = spendingOf(bot);
  if (spending !== undefined) return { quote: spending };
  const { buy, buy_amount: bought, amount, smart_type, trailing_percentage } = readOrder(botData(bot));
  if (bought) return { base: bought, quote: 0 };
  // Who waits for the price to turn may pay a little more.
  const most = smart_type === SmartTradeType.smart_trade_buy_only ? buy * (1 + trailing_percentage) : buy;
  return buy ? { quote: most * amount * (1 + spotFee) } : { base: amount, quote: 0 };
}, true);

const position = ending(({ exchangeFSTOrder: order }, { futuresFee }) => {
  if (!order) return undefined;
  const [held] = order.portfolio;
  const paid = held ? held.amount_long + held.amount_short + held.amount_settle : 0;
  const fee = Math.abs(order.unRealizedProfit - paid) * futuresFee;
  return { quote: order.quote_amount + order.unRealizedProfit - fee, fee };
});

const group = ending(({ exchangeCopyBotOrder, exchangeGroupOrder }, { futuresFee }) => {
  const record = exchangeCopyBotOrder?.group_info ?? exchangeGroupOrder;
  if (!record) return undefined;
  const { quote_type: coin = 'USDT', sub_order_list: bots } = record;
  const running = bots.filter(({ order_status }) => order_status === 'open');
  // What comes back in several coins has no sum.
  if (running.some(({ quote = coin }) => quote !== coin)) return { quote: Number.NaN };
  const worth = record.quote_type_investment + record.totalProfit;
  const fee = sumOf(running.map(({ positionValue }) => positionValue)) * futuresFee;
  const coins = sumOf(running.map(({ coinsWorth }) => coinsWorth));
  return { quote: worth - coins - fee, coins, fee };
});

const readLoan = defineRecord(figures('init_amount', 'issue_profit_amount', 'current_apy'));

/** Nobody knows yet how its last round ends. */
const untold = ending(undefined);

/** What each kind has at its end. A forgotten kind does not compile. */
const endings = byKind<Ending>({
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
  future_grid_v4: ending((bot, { futuresFee }) => {
    const grid = bot.exchangeGridV4FuturesOrder;
    if (!grid) return undefined;
    const { quote, fee } = gridResult(grid, futuresFee);
    // A bonus goes back to whoever has given it.
    return { quote: isPaidByBonus(bot) ? quote - grid.quote_investment : quote, fee };
  }),
  future_hedge_grid: ending(({ exchangeGridV4FuturesHedgeGridOrder: hedge }, { futuresFee }) => {
    if (!hedge) return undefined;
    const sides = [hedge.long, hedge.short].flatMap((side) => {
      if (!side) return [];
      // A grid that has ended may have lost more than its own money. The other one lacks the rest.
      return [
        side.isRunning ? gridResult(side, futuresFee) : { quote: Math.min(0, leftBySide(side)), fee: 0 },
      ];
    });
    return {
      quote: hedge.extra_margin + sumOf(sides.map(({ quote }) => quote)),
      fee: sumOf(sides.map(({ fee }) => fee)),
    };
  }),
  martingale: ending(({ exchangeMTGOrder: record }) => {
    if (!record) return undefined;
    const { currentQuoteAmount: quote, coins } = record;
    return { quote, coins: balanceOf(record) - quote, held: heldOf(coins) };
  }),
  futures_martingale: ending(({ exchangeMTGOrder: record }, { futuresFee }) => {
    if (!record) return undefined;
    // Beside its position, whose worth comes on top.
    const fee = Math.abs(balanceOf(record) - record.currentQuoteAmount) * futuresFee;
    return { quote: balanceOf(record) - fee, fee };
  }),
  smart_rebalance: ending(({ exchangeSROrder: record }) => {
    if (!record) return undefined;
    const { currentQuoteAmount: quote, coins } = record;
    return { quote, coins: balanceOf(record) - quote, held: heldOf(coins) };
  }),
  smart_copy: ending(({ exchangeSCOrder: record }, { futuresFee, price }) => {
    if (!record) return undefined;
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
  twap: ending((bot, { spotFee }) => {
    const { side, total_volume, filled_amount, filled_value } = readParts(botData(bot));
    return side === 'sell'
      ? { base: total_volume - filled_amount, quote: filled_value * (1 - spotFee) }
      : { base: filled_amount, quote: total_volume - filled_value * (1 + spotFee) };
  }, true),
  fsa: ending(({ exchangeFSAOrder: legs }, { price, futuresFee }) => {
    if (!legs) return undefined;
    const { spotPosition, spotOpenPrice, swapPosition, swapOpenPrice, unRealizedProfit } = legs;
    const coins = spotPosition * price;
    const swapGain = unRealizedProfit - (coins - spotPosition * spotOpenPrice);
    const fee = Math.abs(swapPosition * swapOpenPrice + swapGain) * futuresFee;
    return { coins, quote: legs.swapInitMargin + swapGain - fee, fee };
  }),
  cm_fsa: ending((bot, { futuresFee }) => {
    const legs = bot.exchangeCMFSAOrder;
    if (!legs) return undefined;
    const takenOut = numberOf(botData(bot).profit_withdrawn);
    const worth = legs.investment + legs.totalProfit - takenOut;
    const quote = legs.realizedFundingFeeValue - takenOut;
    const fee = legs.spotPosition * legs.spotOpenPrice * futuresFee;
    return { quote, coins: worth - quote - fee, fee };
  }),
  // Its server reckons with the price limits of its trades, and tells all of it in the coin.
  reverse_fsa: ending(({ exchangeReverseFSAOrder: legs }) => {
    if (!legs) return undefined;
    const { investment, profit, accumulatedFee } = legs;
    return { base: investment + profit + accumulatedFee, quote: 0 };
  }, true),
  stopLimit: waiting,
  stop_limit_pro: waiting,
  trailingStop: plannedTrade,
  trailingBuy: untold,
  trailingSell: untold,
  smartTrade: plannedTrade,
  futures_smart_trade: position,
  futures_lite: position,
  order_group: group,
  copy_bot: group,
  dual_auto: untold,
  bitfinex_certificate: ending((bot) => {
    const { init_amount, issue_profit_amount, current_apy } = readLoan(botData(bot));
    const lent = init_amount + issue_profit_amount;
    // It is lent for a day at a time, and comes back after that.
    const interest = (lent * current_apy) / 365;
    return { quote: lent + interest, fee: -interest };
  }),
});

export interface ClosePayout {
  sums: readonly Sum[];
  /** What selling and closing take of it, in the coin in which the bot is priced. */
  fee: number;
}

/** What its leader gets of a copy in the end, in its quote coin. */
const owedOf = (bot: ExchangeOrder, fee: number, { price }: Rates): number => {
  const grid = gridOf(bot);
  const isInBase = grid !== undefined && coinOfGrid(bot, grid) === bot.base;
  const owed = owedToLeader(bot, isInBase ? fee / price : fee) ?? Number.NaN;
  return isInBase && owed ? owed * price : owed;
};

const sum = (coin: string, amount: number): Sum => ({ coin, amount: Math.max(0, amount) });

/** Its leader gets money first, and then of the coins. */
const unsold = (bot: ExchangeOrder, left: Left, rates: Rates): ClosePayout => {
  const { base = 0, quote, coins = 0, held = [], fee = 0 } = left;
  const owed = owedOf(bot, fee, rates);
  const rest = Math.max(0, owed - quote);
  if (coins !== 0) {
    // Of which coins its leader gets the rest is not told.
    const isTold = held.length > 0 && rest === 0;
    return { sums: isTold ? [...held, ...(quote > owed ? [sum(bot.quote, quote - owed)] : [])] : [], fee };
  }
  return {
    sums: [
      ...(base !== 0 ? [sum(bot.base, base - (rest && rest / rates.price))] : []),
      ...(quote !== 0 ? [sum(bot.quote, quote - owed)] : []),
    ],
    fee,
  };
};

/** Some older grids give back the coin in which they earn. */
const inBase = (bot: ExchangeOrder, { base = 0, quote, fee = 0 }: Left, rates: Rates): ClosePayout => {
  const { price, spotFee } = rates;
  const bought = quote / (1 + spotFee);
  const fees = fee + quote - bought;
  return { sums: [sum(bot.base, base + (bought - owedOf(bot, fees, rates)) / price)], fee: fees };
};

/**
 * What comes back to the user of a running bot that is closed now, in the coins in which it comes: after all fees, interest and
 * loans, and after what its leader gets. Nothing where only the server can know.
 */
export const closePayout = (
  bot: ExchangeOrder,
  rates: Rates,
  way: BotOrderCloseModel = BotOrderCloseModel.TO_QUOTE,
): ClosePayout | undefined => {
  const { left, keepsCoins } = endings(bot.orderType) ?? untold;
  const has = left?.(bot, rates);
  if (!has) return undefined;
  if (keepsCoins || way === NOT_SELL) return unsold(bot, has, rates);
  const grid = gridOf(bot);
  if (grid && coinOfGrid(bot, grid) === bot.base && way !== TO_USDT) return inBase(bot, has, rates);
  const { base = 0, quote, coins = 0, fee: closing = 0 } = has;
  const sold = (base && base * rates.price) + coins;
  const sale = sold && sold * rates.spotFee;
  const exchange = way === TO_USDT ? (quote + sold - sale) * rates.spotFee : 0;
  const fee = closing + sale + exchange;
  const result = quote + sold - sale - exchange - owedOf(bot, fee, rates);
  return {
    sums: [way === TO_USDT ? sum('USDT', result * rates.dollarPrice) : sum(bot.quote, result)],
    fee,
  };
};

/** What one grid of a hedge has when it ends now: less than 0 where it has lost money of the other one. */
export const sideResult = (
  { exchangeGridV4FuturesHedgeGridOrder: hedge }: ExchangeOrder,
  side: HedgeSide,
  { futuresFee }: Rates,
) => {
  const grid = hedge?.[side];
  return grid && gridResult(grid, futuresFee);
};

/** What comes back from one grid of a hedge that runs on. */
export const sideComesBack = (bot: ExchangeOrder, side: HedgeSide, rates: Rates): ClosePayout | undefined => {
  const result = sideResult(bot, side, rates);
  return result && { sums: [sum(bot.quote, result.quote)], fee: result.fee };
};
