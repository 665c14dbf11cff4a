import { botData } from '@/bot/card/botState';
import { spendingOf } from '@/bot/card/presentations/singleTrades';
import { SmartTradeType } from '@/bot/terms';
import { defineRecord, numbersOrNaN, numbersOrZero, text, texts } from '@/network/answer/fields';
import { calculation } from './fundsCalculation';

// What the user gets back when closing a single order: an amount of the base coin and one of the quote coin. With `keepsCoins`, the
// base coins are paid out without selling them. `remainingFunds.ts` has the calculations for all other types.

/** `total_volume`: the coins to sell, or the amount of the quote coin to spend. */
const readTwap = defineRecord({
  side: text(),
  ...numbersOrNaN('total_volume', 'filled_amount', 'filled_value'),
});

/**
 * Depending on its type, an order has its size in `amount` or in `quantity`, and the other one is 0. `buy` is a price, `buy_amount`
 * the coins bought so far.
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
    const orderSize = (quantity || amount) - filled_amount;
    if (side === 'sell') return { base: orderSize, quote: 0 };
    // Market purchases have no limit price. Their quantity is the amount to spend.
    if (type === 'market' && quantity) return { quote: quantity - filled_value };
    return { quote: limit ? limit * orderSize * (1 + spotTakerFee) : Number.NaN };
  },
  { keepsCoins: true },
);

/** Orders that buy, sell, or first buy and then sell. They hold the money for the purchase, and the coins after it. */
export const plannedTrade = calculation(
  (bot, { spotFee }) => {
    const spending = spendingOf(bot);
    if (spending !== undefined) return { quote: spending };
    const { buy, buy_amount: bought, amount, smart_type, trailing_percentage } = readOrder(botData(bot));
    if (bought) return { base: bought, quote: 0 };
    // If the order waits for the price to reverse, the purchase price can be higher by this fraction.
    const maxPrice =
      smart_type === SmartTradeType.smart_trade_buy_only ? buy * (1 + trailing_percentage) : buy;
    // Orders that only sell have no purchase price.
    return buy ? { quote: maxPrice * amount * (1 + spotFee) } : { base: amount, quote: 0 };
  },
  { keepsCoins: true },
);

export const twap = calculation(
  (bot, { spotFee }) => {
    const { side, total_volume, filled_amount, filled_value } = readTwap(botData(bot));
    return side === 'sell'
      ? { base: total_volume - filled_amount, quote: filled_value * (1 - spotFee) }
      : { base: filled_amount, quote: total_volume - filled_value * (1 + spotFee) };
  },
  { keepsCoins: true },
);
