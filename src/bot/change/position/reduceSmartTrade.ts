import { futuresSmartTradeClosePosition } from '@/bot/change/botActions';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { mustStayTrue } from '@/change/createChangeDefiner';
import type { Data } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/**
 * Size of the position in the unit that the exchange trades: dollars for coin-margined pairs, otherwise the base coin. Unsigned,
 * and `NaN` if unknown.
 */
export const tradedSizeOf = ({ exchangeFSTOrder: trade }: ExchangeOrder) => {
  const [entry] = trade?.portfolio ?? [];
  // Sells are negative (`qty_short`), so the sum is what is still open.
  return new SafeDecimal(entry?.qty_long ?? Number.NaN).plus(entry?.qty_short ?? Number.NaN).abs();
};

/**
 * Closes a part of the position of a futures smart trade at the market price. `quantity` is in the same unit as `tradedSizeOf`.
 */
export const reduceSmartTrade = defineBotChange({
  // The request isn't sent if one of these values has changed since the user opened the form.
  ifUnchanged: (bot, quantity: Numeric) => {
    const { isShort, leverage } = bot.exchangeFSTOrder?.displayed ?? {};
    // Not the size itself, which also changes while the position is being opened.
    const coversQuantity = !tradedSizeOf(bot).lessThan(quantity);
    return { size: mustStayTrue(coversQuantity), direction: isShort ? 'short' : 'long', leverage };
  },
  run: (bot, quantity: Numeric, onOutcome?: OutcomeReporter<Data>) =>
    changeBot(
      bot,
      'reduce',
      { quantity: new SafeDecimal(quantity).toFixed() },
      (requested, { send }) => {
        const body = { mode: 'market', price: null, ...requested };
        return send('liquidate', body, {
          request: (requestId) =>
            futuresSmartTradeClosePosition({ orderId: bot.id, orderType: bot.orderType, ...body }, requestId),
          createsRecord: true,
        });
      },
      onOutcome,
    ),
});
