import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf, Tag, Tip } from '@/bot/card/BotPresentation';
import { botData } from '@/bot/card/botState';
import {
  amountFigure,
  investmentFigure,
  latestPriceFigure,
  priceFigure,
  priceText,
  profitFigure,
  textFigure,
} from '@/bot/card/figureTexts';
import { followsPrice } from '@/bot/profit/conditionalProfit';
import { percentOf } from '@/bot/profit/figures';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { SmartTradeType } from '@/bot/terms';
import { defineRecord, numberOrNaN, numbersOrNaN, numbersOrZero, text } from '@/network/answer/fields';

// What cards show about bots that buy or sell once, or buy and then sell: stop orders, trailing stops, smart trades and trailing
// orders.

const sideTag = (side?: string): Tag[] => {
  if (!side) return [];
  return [{ text: $st(side.toLowerCase() === 'sell' ? 'bot_card_sell' : 'bot_card_buy') }];
};

/** Fields that the servers use for several kinds of orders, with different meanings. */
const readTerms = defineRecord({
  side: text(),
  ...numbersOrNaN('stop', 'limit', 'trigger'),
  /**
   * Size of the order, in `amount` or `quantity`. Purchases at the market price have a size in the quote coin ("buy for 100 USDT"):
   * stop orders send it as `quantity`, smart trades as `amount`. All other sizes are in the base coin.
   */
  ...numbersOrNaN('amount', 'quantity'),
  /** Always in the quote coin. */
  filled_value: numberOrNaN(),
  /** A fraction, despite its name. */
  trailing_percentage: numberOrNaN(),
  /**
   * - Usually the purchase price.
   * - 0 if the bot buys at the market price, or if it is a trailing stop that sells existing coins.
   * - The trigger price if the bot is a `smart_trade_buy_only`.
   */
  buy: numberOrNaN(),
});

/** Trigger price of an order, or its fill price if it has none. */
export const stopPriceOf = (terms: Record<'stop' | 'filled_value' | 'amount', number>) => {
  const { stop, filled_value: filledValue, amount } = terms;
  const hasFillPrice = !(stop > 0) && Boolean(amount);
  return hasFillPrice ? filledValue / amount : stop;
};

/** Stop and stop-limit orders. */
export const stopOrder: PresentationOf<'stopLimit' | 'stop_limit_pro'> = {
  tags: (bot) => sideTag(readTerms(botData(bot)).side),
  figures: (bot) => {
    const terms = readTerms(botData(bot));
    const isMarketBuy = bot.exchangeSLProOrder?.type === 'market' && terms.side === 'buy';
    return [
      textFigure($st('word_trigger_price'), $num(stopPriceOf(terms), { precision: 8 })),
      textFigure($st('bot_card_limit'), terms.limit > 0 ? $num(terms.limit) : $st('word_market')),
      isMarketBuy
        ? amountFigure($st('bot_card_amount'), terms.quantity, bot.quote)
        : amountFigure($st('bot_card_amount'), terms.amount || terms.quantity, bot.base),
    ];
  },
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: undefined,
};

const baseAmountFigure = (bot: ExchangeOrder, amount: number): Figure =>
  amountFigure($st('bot_card_amount'), amount, bot.base);

/**
 * Amount in the quote coin that a smart trade will spend when it buys at the market price. Undefined for other orders, and after
 * the purchase. `NaN` if the server omits the purchase price, as the coin of the amount is then unknown.
 */
export const spendingOf = (bot: ExchangeOrder): number | undefined => {
  const order = bot.exchangeSmartTradeOrder;
  const isPendingPurchase =
    order && order.smartType !== SmartTradeType.smart_trade_sell_only && !order.buy_amount;
  if (!isPendingPurchase) return undefined;
  const { buy: purchasePrice } = readTerms(botData(bot));
  if (purchasePrice > 0) return undefined;
  const isAtMarketPrice = purchasePrice === 0;
  return isAtMarketPrice ? order.amount : Number.NaN;
};

/**
 * For trailing stops that sell coins which the user already had: how much more than at the trigger price the sale brings. This
 * replaces the profit, as the cost of the coins is unknown. Undefined before the trigger price is reached, for orders that ended
 * without a sale, and for other bots.
 */
export const aboveTrigger = (bot: ExchangeOrder): Figure | undefined => {
  const order = bot.exchangeTrailingStopLimitOrder;
  const sellsExistingCoins = order?.buy === 0;
  if (!sellsExistingCoins) return undefined;
  // For these orders, `profit` is what the coins have gained since the trigger price.
  const hasReachedTrigger = bot.isRunning ? followsPrice(order) : order.profit !== 0;
  if (!hasReachedTrigger) return undefined;
  const percent = percentOf(order.profit, order.investment);
  return profitFigure($st('bot_card_above_trigger'), order.profit, bot.quote, percent);
};

/**
 * Price of a pending purchase. Undefined for market orders, after the purchase, and for `smart_trade_buy_only`: its `buy` is the
 * trigger price, from which the bot waits until the price rises again.
 */
const pendingPurchasePrice = (bot: ExchangeOrder): number | undefined => {
  const { exchangeTrailingStopLimitOrder: trailing, exchangeSmartTradeOrder: smart, isRunning } = bot;
  if (smart?.smartType === SmartTradeType.smart_trade_buy_only) return undefined;
  const { buy } = readTerms(botData(bot));
  const hasBought = ((trailing ?? smart)?.buy_amount ?? 0) > 0;
  return isRunning && buy > 0 && !hasBought ? buy : undefined;
};

/** Says at which price the bot starts or buys. */
export const waitingHint = (price: string): Tip => ({
  level: 'hint',
  text: $st('bot_card_waits', { price }),
});

const purchaseTips = (bot: ExchangeOrder): Tip[] => {
  const pendingPrice = pendingPurchasePrice(bot);
  return pendingPrice ? [waitingHint(priceText(pendingPrice, bot))] : [];
};
const purchaseFigures = (bot: ExchangeOrder, amount: number): Figure[] => {
  const pendingPrice = pendingPurchasePrice(bot);
  if (!pendingPrice) return [];
  return [
    priceFigure($st('bot_card_buys_at'), pendingPrice, bot),
    investmentFigure(pendingPrice * amount, bot.quote),
  ];
};

const readStops = defineRecord(numbersOrZero('profit_stop', 'loss_stop'));
/** Prices at which the bot sells what it has bought, as far as they are set. */
const stopFigures = (bot: ExchangeOrder): Figure[] => {
  const { profit_stop, loss_stop } = readStops(botData(bot));
  return [
    ...(profit_stop > 0 ? [priceFigure($st('trade_take_profit'), profit_stop, bot)] : []),
    ...(loss_stop > 0 ? [priceFigure($st('trade_stop_loss'), loss_stop, bot)] : []),
  ];
};

/** Sells when the price falls by a percentage from its highest value. Unlike a `trailingOrder`, it can buy the coins first. */
export const trailingStop: PresentationOf<'trailingStop'> = {
  figures: (bot) => {
    const order = bot.exchangeTrailingStopLimitOrder;
    const saleProfit = aboveTrigger(bot);
    return [
      ...purchaseFigures(bot, order.amount),
      ...(order.buy_amount
        ? [priceFigure($st('bot_card_entry'), order.average_buy_price || order.buy, bot)]
        : []),
      priceFigure($st('word_trigger_price'), order.trigger, bot),
      ...(saleProfit ? [saleProfit] : []),
      textFigure($st('bot_card_falls_back'), $num(order.trailing_percentage, { style: 'percent' })),
      baseAmountFigure(bot, order.amount),
      latestPriceFigure(bot, order.latestPrice),
      ...stopFigures(bot),
    ];
  },
  tips: purchaseTips,
  tags: undefined,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};

/**
 * A take-profit with a distance doesn't sell at once: from then on, the bot follows the price, and sells when it has fallen by this
 * percentage.
 */
const takeProfitFall = (bot: ExchangeOrder): Figure[] => {
  const { trailing_percentage: distance } = readTerms(botData(bot));
  return readStops(botData(bot)).profit_stop > 0 && distance > 0
    ? [textFigure($st('bot_card_falls_back'), $num(distance, { style: 'percent' }))]
    : [];
};

/** Percentage by which the price must reverse before the bot trades. */
const reversalFigure = (bot: ExchangeOrder): Figure =>
  textFigure(
    $st('bot_card_turns_by'),
    $num(readTerms(botData(bot)).trailing_percentage, { style: 'percent' }),
  );

/** Buys, sells, or both, with take-profit and stop-loss. */
export const smartTrade: PresentationOf<'smartTrade'> = {
  tags: ({ exchangeSmartTradeOrder: order }) => {
    if (order.smartType === 'smart_trade_buy_only') return sideTag('buy');
    return order.smartType === 'smart_trade_sell_only' ? sideTag('sell') : [];
  },
  figures: (bot) => {
    const order = bot.exchangeSmartTradeOrder;
    const spending = spendingOf(bot);
    return [
      ...purchaseFigures(bot, order.amount),
      ...(order.trigger
        ? [priceFigure($st('word_trigger_price'), order.trigger, bot), reversalFigure(bot)]
        : []),
      spending === undefined
        ? baseAmountFigure(bot, order.buy_amount || order.amount)
        : amountFigure($st('bot_card_amount'), spending, bot.quote),
      ...(order.buy_amount ? [priceFigure($st('bot_card_entry'), order.average_buy_price, bot)] : []),
      ...stopFigures(bot),
      ...takeProfitFall(bot),
    ];
  },
  tips: purchaseTips,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};

/** Buys or sells once, when the price reverses after reaching the trigger price. */
export const trailingOrder: PresentationOf<'trailingBuy' | 'trailingSell'> = {
  figures: (bot) => {
    const terms = readTerms(botData(bot));
    return [
      priceFigure($st('word_trigger_price'), terms.trigger, bot),
      reversalFigure(bot),
      baseAmountFigure(bot, terms.amount),
    ];
  },
  tags: undefined,
  listFigures: undefined,
  tips: undefined,
  hasChart: false,
  next: undefined,
};
