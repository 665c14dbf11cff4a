import { $st } from '@/base/texts/translate';
import { BotOrderCloseModel } from '@/base/trade/orderTypes';
import type { Figure } from '@/bot/card/BotPresentation';
import { priceText, unknownText } from '@/bot/card/figureTexts';
import { loanOf } from '@/bot/card/presentations/loanGrids';
import { canPayOutDollars } from '@/bot/futuresGrid/orderMode';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gridCoinOf, gridOf, type SpotGridBot } from '@/bot/read/gridOf';
import { coinName } from '@/market/pair/coinName';
import { isDollar } from '@/network/edition/dollarCoins';
import { expectedPayout } from './expectedPayout';
import type { Rates } from './fundsCalculation';
import { amountWithCoin, payoutRows, sumsText } from './payoutRows';

/**
 * An option for the coins of a bot that closes. The first one in a list is preselected. By design, that is USDT for spot grids, and
 * for futures grids the coin that they hold.
 */
export interface CloseOption {
  key: BotOrderCloseModel;
  title: string;
  text?: string;
  /** The payout and its fees. */
  rows: readonly Figure[];
}

const { TO_QUOTE, TO_USDT, NOT_SELL } = BotOrderCloseModel;

const priceWithCoin = (price: number, pair: { base: string; quote: string }) =>
  `${priceText(price, pair)} ${coinName(pair.quote)}`;

const optionOf = (bot: ExchangeOrder, rates: Rates, key: BotOrderCloseModel, title: string): CloseOption => {
  const payout = expectedPayout(bot, rates, key);
  const payoutText = payout && sumsText(payout.sums);
  return {
    key,
    title,
    text:
      payoutText && payoutText !== unknownText ? $st('bot_close_about', { amount: payoutText }) : undefined,
    rows: payout ? payoutRows(bot, payout, rates) : [],
  };
};

const sellOption = (bot: ExchangeOrder, rates: Rates, key: BotOrderCloseModel, coin: string): CloseOption =>
  optionOf(bot, rates, key, $st('bot_close_into', { coin: coinName(coin) }));

/** Adds the sold amount and its price to the description. Only for options that sell a single coin. */
const withSaleText = (option: CloseOption, sold: string, price: string): CloseOption =>
  option.text
    ? { ...option, text: `${$st('bot_close_sale', { amount: sold, price })}\n${option.text}` }
    : option;

/**
 * A futures grid holds only its quote coin. It pays that out, or sells it for USDT. There is nothing to choose if the quote coin is
 * a dollar coin or demo money.
 */
export const optionsOfFuturesGrid = (bot: ExchangeOrder, rates: Rates): CloseOption[] => {
  if (!canPayOutDollars(bot.quote)) return [];
  const [quotePayout] = expectedPayout(bot, rates)?.sums ?? [];
  const sold = quotePayout ? amountWithCoin(quotePayout.amount, bot.quote) : unknownText;
  const price = priceWithCoin(rates.dollarPrice, { base: bot.quote, quote: 'USDT' });
  return [
    // Nothing is sold, so there is no sale to name.
    sellOption(bot, rates, TO_QUOTE, bot.quote),
    withSaleText(sellOption(bot, rates, TO_USDT, 'USDT'), sold, price),
  ];
};

/** Sells the coins of a spot grid for the coin in which it counts. Names the sale if that is simply all of its base coins. */
const saleOfSpotGrid = (bot: SpotGridBot, rates: Rates): CloseOption => {
  const grid = gridOf(bot);
  const coin = gridCoinOf(bot, grid);
  const sale = sellOption(bot, rates, TO_QUOTE, coin);
  // Some older grids count in the base coin, so they buy it instead.
  if (coin === bot.base) return sale;
  // A loan is repaid from the coins first.
  if (loanOf(bot)) return sale;
  const { baseAmount, latestPrice } = grid;
  // Nothing to sell, or unknown.
  if (!baseAmount) return sale;
  return withSaleText(sale, amountWithCoin(baseAmount, bot.base), priceWithCoin(latestPrice, bot));
};

/** A spot grid sells its coins for USDT or for the quote coin, or pays them out unsold. */
export const optionsOfSpotGrid = (bot: SpotGridBot, rates: Rates): CloseOption[] => {
  const keepTitle = $st('bot_close_keep', { coin: `${coinName(bot.base)} + ${coinName(bot.quote)}` });
  const unsold = optionOf(bot, rates, NOT_SELL, keepTitle);
  return [
    // Doesn't name the sale, as both coins are sold, each at its own price.
    ...(isDollar(bot.quote) ? [] : [sellOption(bot, rates, TO_USDT, 'USDT')]),
    saleOfSpotGrid(bot, rates),
    loanOf(bot) ? { ...unsold, text: $st('bot_close_after_loan') } : unsold,
  ];
};

/** Single option for bots without coins to keep: copies that trade perpetuals, and groups of earn products. */
export const saleOnly = (bot: ExchangeOrder, rates: Rates): CloseOption[] => [
  sellOption(bot, rates, TO_QUOTE, bot.quote),
];

/** Options of bots that hold several coins. */
export const optionsOfCoins = (bot: ExchangeOrder, rates: Rates): CloseOption[] => {
  const keepOption = optionOf(bot, rates, NOT_SELL, $st('bot_close_keep_coins'));
  // The bot can belong to the user's lead bot, which other users copy and whose id is `copy_bot_order_id`. Its coins then stay in
  // that lead bot.
  const isPaidToAccount = bot.copy_bot_order_id === undefined;
  const text = keepOption.text ?? (isPaidToAccount ? $st('bot_close_keep_coins_text') : undefined);
  return [...saleOnly(bot, rates), { ...keepOption, text }];
};

/** For coins that can't be sold at present: recommends to keep them, and moves that option to the front, which preselects it. */
export const withKeepingAdvised = (options: readonly CloseOption[]): CloseOption[] => [
  ...options
    .filter(({ key }) => key === NOT_SELL)
    .map((option) => ({ ...option, title: `${option.title} · ${$st('word_recommended')}` })),
  ...options.filter(({ key }) => key !== NOT_SELL),
];
