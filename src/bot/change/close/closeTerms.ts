import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { Figure } from '@/bot/card/BotFace';
import { faceOf } from '@/bot/card/faces';
import { loanOf } from '@/bot/card/faces/loanGrids';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { coinName, gain, money, num, said } from '@/bot/card/figureTexts';
import { dataOf } from '@/bot/card/life';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { timeOf } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { isDollar } from '@/network/edition/dollarCoins';
import { kindOf } from '@/trade_api/kinds/kinds';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { owedToLeader, sharedRow } from '../../copy/owedToLeader';
import { slippageOf } from './closeFields';
import { closeResult } from './closeResult';
import { closingOf } from './closings';
import { hedgeClosingRows } from './hedgeClosing';

/** What becomes of the coins that a bot holds when it closes. */
export interface CloseWay {
  key: BotOrderCloseModel;
  title: string;
  text?: string;
  /** What comes back; nothing where that isn't known. */
  returned?: string;
}

export interface CloseTerms {
  rows: readonly Figure[];
  /** The first is what most people want; a single one needs no choice. */
  ways: readonly CloseWay[];
  notes: readonly string[];
}

interface Rates {
  /** Of the quote coin; 0 while that isn't known. */
  dollarPrice: number;
  /** What closing a position costs. */
  feeRate: string;
}

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;
const amountWithCoin = (value: number, coin: string) => {
  const { value: text, unit } = money('', value, coin);
  return `${text} ${unit}`;
};

const into = (key: BotOrderCloseModel, coin: string, value: number): CloseWay => {
  const returned = value > 0 ? $st('bot_close_about', { amount: amountWithCoin(value, coin) }) : undefined;
  return { key, title: $st('bot_close_into', { coin: coinName(coin) }), text: returned, returned };
};

/** The same, with what is sold for it at which price. */
const soldInto = (way: CloseWay, sold: string, price: string): CloseWay =>
  way.text ? { ...way, text: `${$st('bot_close_sale', { amount: sold, price })}\n${way.text}` } : way;

/** What the margin and the position of a futures grid bring, less what others get; nothing while that isn't known. */
const resultOf = (bot: ExchangeOrder, feeRate: string): number | undefined => {
  const grid = bot.exchangeGridV4FuturesOrder;
  const shareProfitFee = owedToLeader(bot);
  if (!grid || (!grid.latestPrice && grid.position) || shareProfitFee === undefined) return undefined;
  const result = closeResult(grid, { currentPrice: grid.latestPrice, feeRate, shareProfitFee });
  return Math.max(0, result.toNumber());
};

/** What a basket or a martingale holds, in the coin in which it is counted: its gain is reckoned from that. */
const balanceOf = ({
  exchangeSROrder,
  exchangeMTGOrder,
}: Pick<ExchangeOrder, 'exchangeSROrder' | 'exchangeMTGOrder'>) => {
  const record = exchangeSROrder ?? exchangeMTGOrder;
  return record ? record.totalInvest + record.totalProfit : 0;
};

/** Those that count in a coin can also give back dollars. */
const waysOfFuturesGrid = (bot: ExchangeOrder, { dollarPrice, feeRate }: Rates): CloseWay[] => {
  if (isDollar(bot.quote)) return [];
  const result = resultOf(bot, feeRate) ?? 0;
  const inDollars = into(TO_USDT, 'USDT', result * dollarPrice);
  const sold = amountWithCoin(result, bot.quote);
  return [into(TO_QUOTE, bot.quote, result), soldInto(inDollars, sold, amountWithCoin(dollarPrice, 'USDT'))];
};

const waysOfGrid = (bot: ExchangeOrder, { dollarPrice }: Rates): CloseWay[] => {
  const grid = gridOf(bot);
  if (!grid) return [];
  const { baseAmount, quoteAmount, latestPrice } = grid;
  const isLent = loanOf(bot) !== undefined;
  // Of a bot that owes something, these tell what is its own.
  const own = isLent
    ? grid.latestBaseAmount * latestPrice + grid.latestQuoteAmount
    : baseAmount * latestPrice + quoteAmount;
  const shared = owedToLeader(bot);
  const worth = latestPrice && shared !== undefined ? own - shared : 0;
  const [base, quote] = [coinName(bot.base), coinName(bot.quote)];
  const held = `${amountWithCoin(baseAmount, bot.base)} + ${amountWithCoin(quoteAmount, bot.quote)}`;
  const inQuote = into(TO_QUOTE, bot.quote, worth);
  const earnsBase = grid.earnCoin === bot.base && !(bot.exchangeGridV4Order ?? bot.exchangeGridV5Order);
  return [
    ...(isDollar(bot.quote) ? [] : [into(TO_USDT, 'USDT', worth * dollarPrice)]),
    // The older ones give back the coin in which they earn.
    earnsBase
      ? into(TO_QUOTE, bot.base, latestPrice ? worth / latestPrice : 0)
      : isLent || !baseAmount
        ? inQuote
        : soldInto(inQuote, amountWithCoin(baseAmount, bot.base), amountWithCoin(latestPrice, bot.quote)),
    {
      key: NOT_SELL,
      title: $st('bot_close_keep', { coin: `${base} + ${quote}` }),
      text: isLent ? $st('bot_close_after_loan') : held,
      returned: isLent ? undefined : held,
    },
  ];
};

/** Coins beside the one in which the bot is counted. Signals that are followed with perpetuals hold none. */
const waysOfCoins = ({ quote, exchangeSCOrder, ...bot }: ExchangeOrder): CloseWay[] => [
  into(TO_QUOTE, quote, balanceOf(bot)),
  ...(exchangeSCOrder?.trade_type === 'futures'
    ? []
    : [{ key: NOT_SELL, title: $st('bot_close_keep_coins'), text: $st('bot_close_keep_coins_text') }]),
];

const ways = { pair: waysOfGrid, margin: waysOfFuturesGrid, coins: waysOfCoins };
const waysOf = (bot: ExchangeOrder, rates: Rates): CloseWay[] => {
  const { holds } = closingOf(bot.orderType);
  return holds ? ways[holds](bot, rates) : [];
};

const closingFee = 0.0009;

/** What a reverse arbitrage gives back is counted in its coin. */
const rowsOfReverse = ({ exchangeReverseFSAOrder: legs, base }: ExchangeOrder): Figure[] | undefined => {
  if (!legs) return undefined;
  const { investment, profit, profitPercent, accumulatedFee, totalProfit } = legs;
  const fee = accumulatedFee - (investment + totalProfit) * closingFee;
  const limit = legs.unRealizedProfit + legs.spotRealizedPnl + legs.swapRealizedPnl;
  return [
    money($st('aipcard_investment'), investment, base),
    gain($st('copy_bot_current_fsa_profit'), profit, base, profitPercent),
    gain($st('copy_bot_close_order_fee'), fee, base),
    gain($st('copy_bot_mine_bot_price_limit_pnl_est'), limit, base),
    { ...money($st('copy_bot_expected_get'), investment + profit + accumulatedFee, base), about: 'returned' },
  ];
};

/** Without these, nobody could tell how its investment and its profit come to what is paid now. */
const besideRows = ({ quote, ...bot }: ExchangeOrder): Figure[] => {
  const futures = bot.exchangeGridV4FuturesOrder;
  const grid = futures ?? bot.exchangeGridV5Order ?? bot.exchangeGridV4Order;
  const [takenOut, settled] = [grid?.profitWithdrawn, futures?.profit_reduce];
  return [
    ...(futures && futures.extra_margin !== 0
      ? [money($st('grid_futures_dynamic_margin'), futures.extra_margin, quote)]
      : []),
    ...(takenOut ? [money($st('bot_close_taken_out'), takenOut, quote)] : []),
    ...(settled ? [gain($st('bot_close_settled'), settled, quote)] : []),
  ];
};

/** The same for an arbitrage, which holds a coin beside the margin of its perpetual. */
const arbitrageRows = (bot: ExchangeOrder, feeRate: string): Figure[] => {
  const legs = bot.exchangeFSAOrder;
  if (!legs) return [];
  const { investment, gridProfit, accumulatedFee, unRealizedProfit, profitWithdrawn, swapInitMargin } = legs;
  const paid = legs.spotPosition * legs.spotOpenPrice;
  const beside = paid + swapInitMargin + profitWithdrawn - investment - gridProfit - accumulatedFee;
  // Less than a cent is what rounding has left.
  const margin = Math.round(beside * 100) / 100;
  const shared = owedToLeader(bot);
  const fees = Number(feeRate) * (paid + Math.abs(legs.swapPosition * legs.swapOpenPrice));
  const left = paid + unRealizedProfit + swapInitMargin - fees - (shared ?? Number.NaN);
  return [
    ...(margin ? [money($st('grid_futures_dynamic_margin'), margin, bot.quote)] : []),
    ...(profitWithdrawn ? [money($st('bot_close_taken_out'), profitWithdrawn, bot.quote)] : []),
    { ...money($st('word_you_get_about'), Math.max(0, left), bot.quote), about: 'returned' },
  ];
};

/** What a grid pays back before its user gets anything. */
const loanRow = (bot: ExchangeOrder): Figure[] => {
  const loan = loanOf(bot);
  return loan ? [money($st('bot_close_loan'), loan.amount, loan.coin)] : [];
};

/** One that counts in dollars gives back nothing else. */
const resultRow = (bot: ExchangeOrder, feeRate: string): Figure[] => {
  if (!bot.exchangeGridV4FuturesOrder || !isDollar(bot.quote)) return [];
  const result = resultOf(bot, feeRate);
  if (isPaidByBonus(bot)) {
    const left = result && Math.max(0, result - bot.exchangeGridV4FuturesOrder.quote_investment);
    const title = $st('bot_close_after_bonus');
    return [{ ...money(title, left ?? Number.NaN, bot.quote), about: 'returned' }];
  }
  return [{ ...money($st('word_you_get_about'), result ?? Number.NaN, bot.quote), about: 'returned' }];
};

/** How far from the price its position or its coins may be sold. */
const slippageRow = (bot: ExchangeOrder): Figure[] => {
  const slippage = slippageOf(bot);
  return slippage
    ? [said($st('trading_bot_advanced_slippage_control'), num(slippage, { style: 'percent', precision: 2 }))]
    : [];
};

const rowsOf = (bot: ExchangeOrder, feeRate: string, side?: HedgeSide): Figure[] => {
  if (bot.exchangeGridV4FuturesHedgeGridOrder) return hedgeClosingRows(bot, feeRate, side);
  const face = faceOf(bot);
  const invested = face?.figures(bot).find(({ about }) => about === 'invested');
  const total = face?.total?.(bot);
  return (
    rowsOfReverse(bot) ?? [
      ...(invested ? [invested] : []),
      ...(total ? [total] : []),
      ...besideRows(bot),
      ...sharedRow(bot),
      ...loanRow(bot),
      ...resultRow(bot, feeRate),
      ...arbitrageRows(bot, feeRate),
      ...slippageRow(bot),
    ]
  );
};

/** Whoever only wants to give up a group would lose all of its bots. */
export const holdsBots = (bot: ExchangeOrder) => kindOf(bot.orderType)?.trades === 'bots';

const noteOf = (bot: ExchangeOrder, side?: HedgeSide): string => {
  if (side) return $st('hedge_close_side_note');
  if (!closingOf(bot.orderType).endsByTerm) return $st('bot_close_note');
  const endDate = DateUtils.dateFormatter(timeOf(dataOf(bot).next_recur_timestamp), 'YEAR_MINUTE');
  return $st('bitfinex_lending_close_bot_hint', { endDate });
};

/** What closing a bot would mean now. */
export const closeTermsOf = (
  bot: ExchangeOrder,
  rates: Rates = { dollarPrice: 0, feeRate: '0' },
  side?: HedgeSide,
): CloseTerms => ({
  rows: rowsOf(bot, rates.feeRate, side),
  ways: waysOf(bot, rates),
  notes: [...(holdsBots(bot) ? [$st('order_group_cancel_content_gridv4_futures')] : []), noteOf(bot, side)],
});
