/*
 * Puts together what a user is told before closing a bot: rows of figures, the choices for its
 * coins, and a note. The three parts are calculated independently from the same record, and
 * nothing is stored between calls. The choices depend on the type: grids get options with amounts,
 * some other holders of coins get options without amounts, and the rest get none. Amounts in USDT
 * need the dollar price of the quote coin, which callers may leave out.
 */
import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import { faceOf } from '@/bot/card/faces';
import { gridOf } from '@/bot/card/faces/spotGrids';
import { coinName, gain, money, num } from '@/bot/card/figureTexts';
import { dataOf } from '@/bot/card/life';
import type { Figure } from '@/bot/card/BotFace';
import { DateUtils } from '@/network/date/DateUtils';
import { dollarCoinsFor } from '@/network/edition/dollarCoins';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { numberOf } from '@/trade_api/orders/fields';
import type { GridOrder } from '@/trade_api/orders/kinds/spotGrids';
import { percentOf } from '@/trade_api/profit/figures';

/** What becomes of the coins that a bot holds when it closes. */
export interface CloseWay {
  /**
   * `hasCoinChoice` searches the ways for `NOT_SELL`. If a type loses that entry, closing several
   * bots sends no model for it.
   */
  key: BotOrderCloseModel;
  title: string;
  text?: string;
}

export interface CloseTerms {
  rows: readonly Figure[];
  /** The first is what most people want. Nothing where there is no choice. */
  ways: readonly CloseWay[];
  notes: readonly string[];
}

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;
/**
 * Grids whose quote coin is in this list get no separate USDT option.
 */
const dollars = dollarCoinsFor('price');
/**
 * The title is empty because only the formatted number and its unit are used.
 */
const amountWithCoin = (value: number, coin: string) => {
  const { value: text, unit } = money('', value, coin);
  return `${text} ${unit}`;
};

/** `dollarPrice`: of the quote coin; 0 while that isn't known. */
const waysOfGrid = (bot: ExchangeOrder, grid: GridOrder, dollarPrice: number): CloseWay[] => {
  const { baseAmount, quoteAmount, latestPrice } = grid;
  // In the quote coin: 2 ETH at 0.05 BTC plus 1 BTC are worth 1.1 BTC, or 55,000 USDT at a dollar
  // price of 50,000.
  const worth = baseAmount * latestPrice + quoteAmount;
  const [base, quote] = [coinName(bot.base), coinName(bot.quote)];
  const held = `${amountWithCoin(baseAmount, bot.base)} + ${amountWithCoin(quoteAmount, bot.quote)}`;
  // A value of 0 means unknown, so the option then appears without an amount.
  const into = (key: BotOrderCloseModel, coin: string, value: number): CloseWay => ({
    key,
    title: $st('bot_close_into', { coin: coinName(coin) }),
    text: value ? $st('bot_close_about', { amount: amountWithCoin(value, coin) }) : undefined,
  });
  // The order matters, as the first option is the suggested one. Without a latest price, `worth`
  // would count only the quote coins, so the quote option then passes 0. Keeping the coins needs
  // no price, so that option always has its text.
  return [
    ...(dollars.includes(bot.quote) ? [] : [into(TO_USDT, 'USDT', worth * dollarPrice)]),
    into(TO_QUOTE, bot.quote, latestPrice ? worth : 0),
    { key: NOT_SELL, title: $st('bot_close_keep', { coin: `${base} + ${quote}` }), text: held },
  ];
};

/** The kinds that hold coins beside the one in which they are counted. */
const holders: ReadonlySet<string> = new Set([
  'smart_rebalance',
  'smart_copy',
  'martingale',
  'aip',
  'enhanced_aip',
]);
const waysOf = (bot: ExchangeOrder, dollarPrice: number): CloseWay[] => {
  // Grids are recognised by their record, not by a list of types, and have to be handled first
  // because only they have amounts to show.
  const grid = gridOf(bot);
  if (grid) return waysOfGrid(bot, grid, dollarPrice);
  if (!holders.has(bot.orderType)) return [];
  return [
    { key: TO_QUOTE, title: $st('bot_close_into', { coin: coinName(bot.quote) }) },
    { key: NOT_SELL, title: $st('bot_close_keep_coins'), text: $st('bot_close_keep_coins_text') },
  ];
};

/**
 * A fraction of the investment plus total profit: 1,000 coins give a closing fee of 0.9.
 */
const closingFee = 0.0009;

/** What a reverse arbitrage gives back is counted in its coin. */
const rowsOfReverse = ({ exchangeReverseFSAOrder: legs, base }: ExchangeOrder): Figure[] | undefined => {
  // `undefined` rather than an empty list, so that `rowsOf` falls back to the general rows.
  if (!legs) return undefined;
  const { investment, profit, profitPercent, accumulatedFee, totalProfit } = legs;
  // Costs are negative here: an accumulated fee of -0.001 and a total of 1 coin give -0.0019.
  const fee = accumulatedFee - (investment + totalProfit) * closingFee;
  const limit = legs.unRealizedProfit + legs.spotRealizedPnl + legs.swapRealizedPnl;
  return [
    money($st('aipcard_investment'), investment, base),
    gain($st('copy_bot_current_fsa_profit'), profit, base, profitPercent),
    gain($st('copy_bot_close_order_fee'), fee, base),
    gain($st('copy_bot_mine_bot_price_limit_pnl_est'), limit, base),
    money($st('copy_bot_expected_get'), investment + profit + accumulatedFee, base),
  ];
};

/** What the owner of a copied bot gets of its profit. */
const sharedRow = ({ exchangeGridV5Order: grid, quote }: ExchangeOrder): Figure[] => {
  const ratio = Number(grid?.share_ratio ?? 0);
  // Written as a negation so that a ratio that isn't a number also gives no row.
  if (!grid || !(ratio > 0)) return [];
  // Only a gain is shared. At a ratio of 0.1, a profit of 200 leaves 180, while a loss of 50 stays
  // entirely with the owner.
  const own = grid.totalProfit > 0 ? grid.totalProfit * (1 - ratio) : grid.totalProfit;
  const title = $st('grid_share_ratio_estimated_profit', { percent: num(ratio, { style: 'percent' }) });
  return [gain(title, own, quote, percentOf(own, grid.totalCost))];
};

const rowsOf = (bot: ExchangeOrder): Figure[] => {
  const face = faceOf(bot);
  // Found by its translated title, so a face that titles this figure differently loses the row
  // without an error.
  const invested = face?.figures(bot).find(({ title }) => title === $st('bot_card_invested'));
  const total = face?.total?.(bot);
  return (
    rowsOfReverse(bot) ?? [...(invested ? [invested] : []), ...(total ? [total] : []), ...sharedRow(bot)]
  );
};

const noteOf = (bot: ExchangeOrder): string => {
  if (bot.orderType !== 'bitfinex_certificate') return $st('bot_close_note');
  // In seconds, hence the factor of 1000 below. If it is 0 or not a number, the date stays empty
  // instead of showing one from 1970.
  const ends = numberOf(dataOf(bot).next_recur_timestamp);
  const endDate = ends ? DateUtils.dateFormatter(ends * 1000, 'YEAR_MINUTE') : '';
  return $st('bitfinex_lending_close_bot_hint', { endDate });
};

/** What closing a bot would mean now. */
export const closeTermsOf = (bot: ExchangeOrder, dollarPrice = 0): CloseTerms => ({
  rows: rowsOf(bot),
  ways: waysOf(bot, dollarPrice),
  notes: [noteOf(bot)],
});
