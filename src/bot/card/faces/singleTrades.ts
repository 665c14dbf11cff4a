import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { BotFace, Figure, Tag, Tip } from '@/bot/card/BotFace';
import { gain, invested, latest, money, price, priceText, said } from '@/bot/card/figureTexts';
import { botData } from '@/bot/card/life';
import { followsPrice } from '@/bot/profit/conditionalProfit';
import { percentOf } from '@/bot/profit/figures';
import type { SmartTradeOrder, TrailingStopOrder } from '@/bot/read/conditionalRecord';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SmartTradeType } from '@/bot/terms';
import { defineRecord, figure, figures, text } from '@/network/answer/fields';

const sideTag = (side?: string): Tag[] => {
  if (!side) return [];
  return [{ text: $st(side.toLowerCase() === 'sell' ? 'bot_card_sell' : 'bot_card_buy') }];
};

const readTerms = defineRecord({
  side: text(),
  ...figures('stop', 'limit', 'amount', 'quantity', 'filled_value', 'filled_amount', 'trigger'),
  trailing_percentage: figure(),
  /** At which price it buys: 0 where it buys at once. */
  buy: figure(),
});

/** At which price an order waits; what it was filled at, once that is all there is to tell. */
export const priceOfStop = ({
  stop,
  filled_value,
  amount,
}: Record<'stop' | 'filled_value' | 'amount', number>) =>
  stop > 0 || !amount ? stop : filled_value / amount;

/** An order that waits for a price. */
export const stopOrder: BotFace = {
  tags: (bot) => sideTag(readTerms(botData(bot)).side),
  figures: (bot) => {
    const terms = readTerms(botData(bot));
    const isMarketBuy = bot.exchangeSLProOrder?.type === 'market' && terms.side === 'buy';
    return [
      said($st('word_trigger_price'), $num(priceOfStop(terms), { precision: 8 })),
      said($st('bot_card_limit'), terms.limit > 0 ? $num(terms.limit) : $st('word_market')),
      isMarketBuy
        ? money($st('bot_card_amount'), terms.quantity, bot.quote)
        : money($st('bot_card_amount'), terms.amount || terms.quantity, bot.base),
    ];
  },
  total: undefined,
  listFigures: undefined,
  tips: undefined,
  hasCurve: false,
  next: undefined,
};

const amountOf = (bot: ExchangeOrder, amount: number): Figure =>
  money($st('bot_card_amount'), amount, bot.base);

/**
 * Without a price to buy at, a purchase is asked for by the money to spend; nothing where it is asked for by coins. Not a number
 * while nobody tells which.
 */
export const spendingOf = (bot: ExchangeOrder): number | undefined => {
  const order = bot.exchangeSmartTradeOrder;
  const isPurchase = order && order.smartType !== SmartTradeType.smart_trade_sell_only && !order.buy_amount;
  const { buy } = readTerms(botData(bot));
  if (!isPurchase || buy > 0) return undefined;
  return buy === 0 ? order.amount : Number.NaN;
};

/** Only a purchase, or only a sale. */
const isHalf = ({ smartType }: SmartTradeOrder) =>
  smartType === SmartTradeType.smart_trade_buy_only || smartType === SmartTradeType.smart_trade_sell_only;

/** What the coins that a trade has bought have gained: nothing before that. */
export const gainOfCoins = ({ average_buy_price, buy_amount, profitPercent }: SmartTradeOrder): number =>
  (average_buy_price * buy_amount * profitPercent) / 100;

/** What a trade has gained that buys and then sells. Whoever sells coins that they had before has made no gain by that. */
export const gainOfTrade = (bot: ExchangeOrder): { profit: number; percent: number } | undefined => {
  const { exchangeTrailingStopLimitOrder: trailing, exchangeSmartTradeOrder: smart } = bot;
  if (trailing?.buy) {
    const { profit, investment } = trailing;
    return { profit, percent: percentOf(profit, investment) };
  }
  if (!smart || isHalf(smart)) return undefined;
  return { profit: gainOfCoins(smart), percent: smart.profitPercent };
};

/** By how much more than its trigger price a sale of coins held before has brought, as percent; nothing for other bots. */
export const returnOfSale = ({ exchangeTrailingStopLimitOrder: order }: ExchangeOrder): number | undefined =>
  order?.buy === 0 ? percentOf(order.profit, order.investment) : undefined;

/** The same in money: nothing before it has met that price, or where it ended without a sale. */
const aboveTrigger = (bot: ExchangeOrder, order: TrailingStopOrder): Figure[] => {
  if (bot.isRunning ? !followsPrice(order) : order.profit === 0) return [];
  const percent = returnOfSale(bot);
  return percent === undefined ? [] : [gain($st('bot_card_above_trigger'), order.profit, bot.quote, percent)];
};

const totalOfTrade = (bot: ExchangeOrder): Figure => {
  const { profit, percent } = gainOfTrade(bot) ?? {};
  return gain($st('bot_card_total'), profit, bot.quote, percent);
};

/** At which price it will buy; nothing once it has bought, or where it buys at once. */
const awaitedPurchase = (bot: ExchangeOrder): number | undefined => {
  const { exchangeTrailingStopLimitOrder: trailing, exchangeSmartTradeOrder: smart, isRunning } = bot;
  const { buy } = readTerms(botData(bot));
  const hasBought = ((trailing ?? smart)?.buy_amount ?? 0) > 0;
  return isRunning && buy > 0 && !hasBought ? buy : undefined;
};
const purchaseTips = (bot: ExchangeOrder): Tip[] => {
  const awaited = awaitedPurchase(bot);
  return awaited
    ? [{ level: 'hint', text: $st('bot_card_buy_waits', { price: priceText(awaited, bot) }) }]
    : [];
};
const purchaseFigures = (bot: ExchangeOrder, amount: number): Figure[] => {
  const awaited = awaitedPurchase(bot);
  if (!awaited) return [];
  return [price($st('bot_card_buys_at'), awaited, bot), invested(awaited * amount, bot.quote)];
};

/** Sells once the price falls back from its top. */
export const trailingStop: BotFace = {
  total: (bot) => (bot.exchangeTrailingStopLimitOrder?.buy ? totalOfTrade(bot) : undefined),
  figures: (bot) => {
    const order = bot.exchangeTrailingStopLimitOrder;
    if (!order) return [];
    return [
      ...purchaseFigures(bot, order.amount),
      ...(order.buy_amount ? [price($st('bot_card_entry'), order.average_buy_price || order.buy, bot)] : []),
      price($st('word_trigger_price'), order.trigger, bot),
      ...aboveTrigger(bot, order),
      said($st('bot_card_falls_back'), $num(order.trailing_percentage, { style: 'percent' })),
      amountOf(bot, order.amount),
      latest(bot, order.latestPrice),
    ];
  },
  tips: purchaseTips,
  tags: undefined,
  listFigures: undefined,
  hasCurve: false,
  next: undefined,
};

/** A purchase, a sale, or both, with what ends them. */
export const smartTrade: BotFace = {
  tags: ({ exchangeSmartTradeOrder: order }) => {
    if (order?.smartType === 'smart_trade_buy_only') return sideTag('buy');
    return order?.smartType === 'smart_trade_sell_only' ? sideTag('sell') : [];
  },
  total: (bot) => {
    const order = bot.exchangeSmartTradeOrder;
    return order && !isHalf(order) ? totalOfTrade(bot) : undefined;
  },
  figures: (bot) => {
    const order = bot.exchangeSmartTradeOrder;
    if (!order) return [];
    const spending = spendingOf(bot);
    return [
      ...purchaseFigures(bot, order.amount),
      // While it waits to buy, its trigger stands among the figures of the purchase above.
      ...(order.trigger && !awaitedPurchase(bot)
        ? [price($st('word_trigger_price'), order.trigger, bot)]
        : []),
      spending === undefined
        ? amountOf(bot, order.buy_amount || order.amount)
        : money($st('bot_card_amount'), spending, bot.quote),
      ...(order.buy_amount ? [price($st('bot_card_entry'), order.average_buy_price, bot)] : []),
    ];
  },
  tips: purchaseTips,
  listFigures: undefined,
  hasCurve: false,
  next: undefined,
};

/** Follows the price and trades when it turns. */
export const trailingOrder: BotFace = {
  figures: (bot) => {
    const terms = readTerms(botData(bot));
    return [
      price($st('word_trigger_price'), terms.trigger, bot),
      said($st('bot_card_turns_by'), $num(terms.trailing_percentage, { style: 'percent' })),
      amountOf(bot, terms.amount),
    ];
  },
  tags: undefined,
  total: undefined,
  listFigures: undefined,
  tips: undefined,
  hasCurve: false,
  next: undefined,
};

/** A futures position with its guards. */
export const futuresTrade: BotFace = {
  tags: (bot) => {
    const { isShort = false, leverage } = bot.exchangeFSTOrder?.shown ?? {};
    return [
      { text: $st(isShort ? 'bot_card_short' : 'bot_card_long'), tone: isShort ? 'fall' : 'rise' },
      ...(leverage ? [{ text: `${$num(leverage)}x` }] : []),
    ];
  },
  total: (bot) => {
    const order = bot.exchangeFSTOrder;
    const title = $st('bot_card_total');
    return order && gain(title, order.totalProfit, bot.quote, order.totalProfitPercent);
  },
  figures: (bot) => {
    const order = bot.exchangeFSTOrder;
    if (!order) return [];
    const { pair, held, average, liquidation } = order.shown;
    const margin = order.quote_invest + order.transfer_in - order.transfer_out;
    // One that has ended holds nothing, of course: only what it had is worth telling.
    if (!bot.isRunning) return [invested(margin, bot.quote), price($st('bot_card_entry'), average, pair)];
    return [
      invested(margin, bot.quote),
      money($st('word_position'), held, pair.base),
      price($st('bot_card_entry'), average, pair),
      price($st('bot_card_liquidation'), liquidation, pair),
      gain($st('bot_card_floating'), order.unRealizedProfit, bot.quote),
    ];
  },
  listFigures: undefined,
  tips: undefined,
  hasCurve: false,
  next: undefined,
};
