import { $num } from '@/base/texts/numbers';
import { $st } from '@/base/texts/translate';
import type { Figure, PresentationOf, Tip } from '@/bot/card/BotPresentation';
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
import { defineRecord, numberOrNaN, numberOrZero } from '@/network/answer/fields';
import { reversalFigure } from './triggerOrders';

// What cards show about trailing stops and smart trades. Both usually buy coins and sell them later. Some only sell coins that the
// user already had, and some smart trades only buy.
//
// The server's field `buy` is the price of the purchase. 0 means:
// - for trailing stops: no purchase, as the bot sells existing coins
// - for smart trades that buy: a purchase at the market price

const readSmartTrade = defineRecord({
  buyPrice: numberOrNaN('buy'),
  /** How far the price must reverse before the bot trades, as a fraction: 0.01 is 1%. */
  reversal: numberOrNaN('trailing_percentage'),
});

/**
 * Amount in the quote coin that a smart trade will spend when it buys at the market price. Undefined for other orders, and after
 * the purchase. `NaN` if the amount is unknown.
 */
export const spendingOf = (bot: ExchangeOrder): number | undefined => {
  const order = bot.exchangeSmartTradeOrder;
  if (!order || order.smartType === SmartTradeType.smart_trade_sell_only) return undefined;
  const hasBought = Boolean(order.buy_amount);
  if (hasBought) return undefined;
  // `amount` is in the quote coin for purchases at the market price, and in the base coin for those at a chosen price.
  const { buyPrice } = readSmartTrade(botData(bot));
  if (buyPrice === 0) return order.amount;
  if (buyPrice > 0) return undefined;
  // The server has omitted the price, so the coin of `amount` is unknown.
  return Number.NaN;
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
  const isWaitingForTrigger = bot.isRunning && !followsPrice(order);
  const hasEndedWithoutSale = !bot.isRunning && order.profit === 0;
  if (isWaitingForTrigger || hasEndedWithoutSale) return undefined;
  // For these orders, `profit` is what the coins have gained since the trigger price.
  const percent = percentOf(order.profit, order.investment);
  return profitFigure($st('bot_card_above_trigger'), order.profit, bot.quote, percent);
};

/** Price of a pending purchase. Undefined if it isn't known yet, after the purchase, and for bots that only sell. */
const pendingPurchasePrice = (bot: ExchangeOrder): number | undefined => {
  const { exchangeTrailingStopLimitOrder: trailingStopOrder, exchangeSmartTradeOrder: trade } = bot;
  const boughtAmount = (trailingStopOrder ?? trade)?.buy_amount ?? 0;
  if (!bot.isRunning || boughtAmount > 0) return undefined;
  // From the price `buy` on, this type waits until the price rises again, so the purchase price isn't known yet.
  if (trade?.smartType === SmartTradeType.smart_trade_buy_only) return undefined;
  const buyPrice = trailingStopOrder ? trailingStopOrder.buy : readSmartTrade(botData(bot)).buyPrice;
  return buyPrice > 0 ? buyPrice : undefined;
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

const readStops = defineRecord({
  takeProfit: numberOrZero('profit_stop'),
  stopLoss: numberOrZero('loss_stop'),
});
/** Prices at which the bot sells what it has bought, as far as they are set. */
const stopFigures = (bot: ExchangeOrder): Figure[] => {
  const { takeProfit, stopLoss } = readStops(botData(bot));
  return [
    ...(takeProfit > 0 ? [priceFigure($st('trade_take_profit'), takeProfit, bot)] : []),
    ...(stopLoss > 0 ? [priceFigure($st('trade_stop_loss'), stopLoss, bot)] : []),
  ];
};

const fallFigure = (fraction: number): Figure =>
  textFigure($st('bot_card_falls_back'), $num(fraction, { style: 'percent' }));

/** Sells when the price has fallen by a percentage from its highest value since the trigger price. */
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
      fallFigure(order.trailing_percentage),
      amountFigure($st('bot_card_amount'), order.amount, bot.base),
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

/** Buys, sells, or both, with take-profit and stop-loss. */
export const smartTrade: PresentationOf<'smartTrade'> = {
  tags: ({ exchangeSmartTradeOrder: order }) => {
    if (order.smartType === 'smart_trade_buy_only') return [{ text: $st('bot_card_buy') }];
    return order.smartType === 'smart_trade_sell_only' ? [{ text: $st('bot_card_sell') }] : [];
  },
  figures: (bot) => {
    const order = bot.exchangeSmartTradeOrder;
    const { reversal } = readSmartTrade(botData(bot));
    const spending = spendingOf(bot);
    // The bot doesn't sell at the take-profit, but follows the price from there, and sells when it has fallen by this fraction.
    const hasTrailingTakeProfit = readStops(botData(bot)).takeProfit > 0 && reversal > 0;
    return [
      ...purchaseFigures(bot, order.amount),
      ...(order.trigger
        ? [priceFigure($st('word_trigger_price'), order.trigger, bot), reversalFigure(reversal)]
        : []),
      spending === undefined
        ? amountFigure($st('bot_card_amount'), order.buy_amount || order.amount, bot.base)
        : amountFigure($st('bot_card_amount'), spending, bot.quote),
      ...(order.buy_amount ? [priceFigure($st('bot_card_entry'), order.average_buy_price, bot)] : []),
      ...stopFigures(bot),
      ...(hasTrailingTakeProfit ? [fallFigure(reversal)] : []),
    ];
  },
  tips: purchaseTips,
  listFigures: undefined,
  hasChart: false,
  next: undefined,
};
