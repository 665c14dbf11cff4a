import { botData } from '@/bot/card/botState';
import { spendingOf } from '@/bot/card/presentations/singleTrades';
import { SmartTradeType } from '@/bot/terms';
import { defineRecord, numbersOrNaN, numbersOrZero, text, texts } from '@/network/answer/fields';
import { calculation } from './fundsCalculation';

// What the user gets back when closing a single order: an amount of the base coin, and one of the quote coin. Without `base`, no
// base coins are returned. With `keepsCoins`, they are paid out without selling them.

/** `total_volume`: the coins to sell, or the amount of the quote coin to spend. */
const readTwap = defineRecord({
  side: text(),
  ...numbersOrNaN('total_volume', 'filled_amount', 'filled_value'),
});

/**
 * Depending on its type, an order has its size in `amount` or in `quantity`, and the other one is 0. `limit` and `buy` are prices,
 * `buy_amount` the coins bought so far.
 */
const readOrder = defineRecord({
  ...texts('side', 'type'),
  smart_type: text(),
  ...numbersOrZero('limit', 'amount', 'quantity', 'buy', 'buy_amount', 'trailing_percentage'),
  ...numbersOrZero('filled_amount', 'filled_value'),
});
/** Pending orders return the funds that are reserved for their open part. */
export const pendingOrder = calculation(
  (bot, { spotTakerFee }) => {
    const { side, type, limit, amount, quantity, filled_amount, filled_value } = readOrder(botData(bot));
    // The quantity of a market purchase is the amount of the quote coin to spend. All other sizes are in the base coin.
    const isMarketPurchase = side !== 'sell' && type === 'market' && quantity !== 0;
    if (isMarketPurchase) return { quote: quantity - filled_value };
    const openCoins = (quantity || amount) - filled_amount;
    if (side === 'sell') return { base: openCoins, quote: 0 };
    if (!limit) return { quote: Number.NaN };
    // Reserved at the taker's rate, as the order can trade immediately. The orders of bots pay the maker's rate (`spotFee`).
    return { quote: limit * openCoins * (1 + spotTakerFee) };
  },
  { keepsCoins: true },
);

/** Orders that buy, sell, or first buy and then sell. They hold the money for the purchase, and the coins after it. */
export const plannedTrade = calculation(
  (bot, { spotFee }) => {
    // Only defined before a purchase at the market price.
    const spending = spendingOf(bot);
    if (spending !== undefined) return { quote: spending };
    const { buy, buy_amount: bought, amount, smart_type, trailing_percentage } = readOrder(botData(bot));
    if (bought) return { base: bought, quote: 0 };
    // Orders that only sell have no purchase price.
    if (!buy) return { base: amount, quote: 0 };
    // If the order waits for the price to reverse, the purchase price can be higher by this fraction.
    const maxPrice =
      smart_type === SmartTradeType.smart_trade_buy_only ? buy * (1 + trailing_percentage) : buy;
    return { quote: maxPrice * amount * (1 + spotFee) };
  },
  { keepsCoins: true },
);

export const twap = calculation(
  (bot, { spotFee }) => {
    const { side, total_volume, filled_amount, filled_value } = readTwap(botData(bot));
    if (side === 'sell') return { base: total_volume - filled_amount, quote: filled_value * (1 - spotFee) };
    return { base: filled_amount, quote: total_volume - filled_value * (1 + spotFee) };
  },
  { keepsCoins: true },
);
