import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { Figure } from '@/bot/card/BotFace';
import { faceOf } from '@/bot/card/faces';
import { loanOf } from '@/bot/card/faces/loanGrids';
import { coinOfGrid, gridOf } from '@/bot/card/faces/spotGrids';
import { coinName, gain, money, priceText, said, unknown } from '@/bot/card/figureTexts';
import { botData } from '@/bot/card/life';
import { receivedProfit, sharedRow } from '@/bot/copy/owedToLeader';
import type { HedgeSide } from '@/bot/futuresGrid/hedge/sides';
import { isPaidByBonus } from '@/bot/futuresGrid/orderMode';
import { kindOf } from '@/bot/kinds/kinds';
import { isFinancialExchangeGroupOrder } from '@/bot/profit/groupProfit';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { timeOf } from '@/network/answer/fields';
import { DateUtils } from '@/network/date/DateUtils';
import { isDollar } from '@/network/edition/dollarCoins';
import { slippageOf } from './closeFields';
import { type ClosePayout, closePayout, debtOf, type Rates, sideComesBack, type Sum } from './closePayout';
import { closingOf } from './closings';
import { hedgeClosingRows } from './hedgeClosing';

/** What becomes of the coins that a bot holds when it closes. */
export interface CloseWay {
  key: BotOrderCloseModel;
  title: string;
  text?: string;
  /** What comes back, and what that costs. */
  rows: readonly Figure[];
}

export interface CloseTerms {
  rows: readonly Figure[];
  /** The first is what most people want; a single one needs no choice. */
  ways: readonly CloseWay[];
  notes: readonly string[];
}

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;
const amountWithCoin = (value: number, coin: string) => {
  const { value: text, unit } = money('', value, coin);
  return `${text} ${unit}`;
};
const priceWithCoin = (price: number, pair: { base: string; quote: string }) =>
  `${priceText(price, pair)} ${coinName(pair.quote)}`;
/** "--" as long as a part of it isn't known. */
const sumsText = (sums: readonly Sum[]) =>
  sums.some(({ amount }) => Number.isNaN(amount))
    ? unknown
    : sums.map(({ coin, amount }) => amountWithCoin(amount, coin)).join(' + ');

const titleOfResult = (bot: ExchangeOrder) =>
  $st(isPaidByBonus(bot) ? 'bot_close_after_bonus' : 'word_you_get_about');

/** What closing costs, and what it brings the user. */
const resultRows = (bot: ExchangeOrder, { sums, fee }: ClosePayout, side?: HedgeSide): Figure[] => [
  // What ends with its term costs nothing, and earns until then.
  ...(closingOf(bot.orderType).endsByTerm
    ? [gain($st('bot_close_interest'), -fee, bot.quote)]
    : fee > 0
      ? [gain($st('copy_bot_close_order_fee'), -fee, bot.quote)]
      : []),
  // Its leader gets a part of the gain when the whole bot ends.
  ...(side ? [] : sharedRow(bot, fee)),
  ...(sums.length ? [{ ...said(titleOfResult(bot), sumsText(sums)), about: 'returned' as const }] : []),
];

const wayOf = (bot: ExchangeOrder, rates: Rates, key: BotOrderCloseModel, title: string): CloseWay => {
  const back = closePayout(bot, rates, key);
  const told = back && sumsText(back.sums);
  return {
    key,
    title,
    text: told && told !== unknown ? $st('bot_close_about', { amount: told }) : undefined,
    rows: back ? resultRows(bot, back) : [],
  };
};

const into = (bot: ExchangeOrder, rates: Rates, key: BotOrderCloseModel, coin: string): CloseWay =>
  wayOf(bot, rates, key, $st('bot_close_into', { coin: coinName(coin) }));

/** The same, with what is sold for it at which price. */
const soldInto = (way: CloseWay, sold: string, price: string): CloseWay =>
  way.text ? { ...way, text: `${$st('bot_close_sale', { amount: sold, price })}\n${way.text}` } : way;

/** Those that count in a coin can also give back dollars. */
const waysOfFuturesGrid = (bot: ExchangeOrder, rates: Rates): CloseWay[] => {
  if (isDollar(bot.quote)) return [];
  const [result] = closePayout(bot, rates)?.sums ?? [];
  const sold = result ? amountWithCoin(result.amount, bot.quote) : unknown;
  return [
    into(bot, rates, TO_QUOTE, bot.quote),
    soldInto(
      into(bot, rates, TO_USDT, 'USDT'),
      sold,
      priceWithCoin(rates.dollarPrice, { base: bot.quote, quote: 'USDT' }),
    ),
  ];
};

const waysOfGrid = (bot: ExchangeOrder, rates: Rates): CloseWay[] => {
  const grid = gridOf(bot);
  if (!grid) return [];
  const { baseAmount, latestPrice } = grid;
  const isLent = loanOf(bot) !== undefined;
  const coin = coinOfGrid(bot, grid);
  const converted = into(bot, rates, TO_QUOTE, coin);
  const kept = $st('bot_close_keep', { coin: `${coinName(bot.base)} + ${coinName(bot.quote)}` });
  const unsold = wayOf(bot, rates, NOT_SELL, kept);
  return [
    ...(isDollar(bot.quote) ? [] : [into(bot, rates, TO_USDT, 'USDT')]),
    coin === bot.base || isLent || !baseAmount
      ? converted
      : soldInto(converted, amountWithCoin(baseAmount, bot.base), priceWithCoin(latestPrice, bot)),
    isLent ? { ...unsold, text: $st('bot_close_after_loan') } : unsold,
  ];
};

/** Whether a bot of several coins holds any. Signals that are followed with perpetuals do not, nor do earn products. */
const canKeepCoins = ({ exchangeSCOrder, exchangeGroupOrder }: ExchangeOrder) =>
  exchangeSCOrder?.trade_type !== 'futures' &&
  !(exchangeGroupOrder && isFinancialExchangeGroupOrder(exchangeGroupOrder));

/** Coins beside the one in which the bot is counted. */
const waysOfCoins = (bot: ExchangeOrder, rates: Rates): CloseWay[] => {
  const sold = into(bot, rates, TO_QUOTE, bot.quote);
  if (!canKeepCoins(bot)) return [sold];
  const kept = wayOf(bot, rates, NOT_SELL, $st('bot_close_keep_coins'));
  return [sold, { ...kept, text: kept.text ?? $st('bot_close_keep_coins_text') }];
};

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
  ];
};

/** Without these, nobody could tell how its investment and its profit come to what is paid now. */
const besideRows = (bot: ExchangeOrder): Figure[] => {
  const { quote } = bot;
  const futures = bot.exchangeGridV4FuturesOrder;
  const takenOut = receivedProfit(bot, (futures ?? gridOf(bot))?.profitWithdrawn ?? 0).toNumber();
  const settled = futures?.profit_reduce;
  return [
    ...(futures && futures.extra_margin !== 0
      ? [money($st('grid_futures_dynamic_margin'), futures.extra_margin, quote)]
      : []),
    ...(takenOut !== 0 ? [money($st('bot_close_taken_out'), takenOut, quote)] : []),
    ...(settled ? [gain($st('bot_close_settled'), settled, quote)] : []),
  ];
};

/** The same for an arbitrage, which holds a coin beside the margin of its perpetual. */
const arbitrageRows = (bot: ExchangeOrder, { addedMargin }: Rates): Figure[] => {
  const legs = bot.exchangeFSAOrder;
  if (!legs) return [];
  const { profitWithdrawn } = legs;
  return [
    ...(addedMargin ? [money($st('grid_futures_dynamic_margin'), addedMargin, bot.quote)] : []),
    ...(profitWithdrawn
      ? [money($st('bot_close_taken_out'), receivedProfit(bot, profitWithdrawn).toNumber(), bot.quote)]
      : []),
  ];
};

/** What a grid pays back, with its interest, before its user gets anything. */
const loanRow = (bot: ExchangeOrder): Figure[] => {
  const debt = debtOf(bot);
  return debt ? [money($st('bot_close_loan'), debt.amount, debt.coin)] : [];
};

/** How far from the price its position or its coins may be sold. */
const slippageRow = (bot: ExchangeOrder): Figure[] => {
  const slippage = slippageOf(bot);
  return slippage
    ? [said($st('trading_bot_advanced_slippage_control'), $num(slippage, { style: 'percent', precision: 2 }))]
    : [];
};

/** Where there is no choice, these say what closing brings. */
const endRows = (bot: ExchangeOrder, rates: Rates, side?: HedgeSide): Figure[] => {
  const back = side ? sideComesBack(bot, side, rates) : closePayout(bot, rates);
  return back ? resultRows(bot, back, side) : [];
};

const rowsOf = (bot: ExchangeOrder, rates: Rates): Figure[] => {
  const face = faceOf(bot);
  const invested = face?.figures(bot).find(({ about }) => about === 'invested');
  const total = face?.total?.(bot);
  return (
    rowsOfReverse(bot) ?? [
      ...(invested ? [invested] : []),
      ...(total ? [total] : []),
      ...besideRows(bot),
      ...arbitrageRows(bot, rates),
      ...loanRow(bot),
      ...slippageRow(bot),
    ]
  );
};

/** Whoever only wants to give up a group would lose all of its bots. */
export const holdsBots = (bot: ExchangeOrder) => kindOf(bot.orderType)?.trades === 'bots';

const noteOf = (bot: ExchangeOrder, side?: HedgeSide): string => {
  if (side) return $st('hedge_close_side_note');
  if (!closingOf(bot.orderType).endsByTerm) return $st('bot_close_note');
  const endDate = DateUtils.dateFormatter(timeOf(botData(bot).next_recur_timestamp), 'YEAR_MINUTE');
  return $st('bitfinex_lending_close_bot_hint', { endDate });
};

const unknownRates: Rates = {
  price: Number.NaN,
  dollarPrice: Number.NaN,
  spotFee: Number.NaN,
  futuresFee: Number.NaN,
};

/** What closing a bot would mean now. */
export const closeTermsOf = (bot: ExchangeOrder, rates = unknownRates, side?: HedgeSide): CloseTerms => {
  const choice = waysOf(bot, rates);
  const rows = bot.exchangeGridV4FuturesHedgeGridOrder
    ? hedgeClosingRows(bot, rates, side)
    : rowsOf(bot, rates);
  return {
    rows: [...rows, ...(choice.length ? [] : endRows(bot, rates, side))],
    ways: choice,
    notes: [...(holdsBots(bot) ? [$st('order_group_cancel_content_gridv4_futures')] : []), noteOf(bot, side)],
  };
};
