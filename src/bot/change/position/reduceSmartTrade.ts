import { futuresSmartTradeClosePosition } from '@/bot/change/botActions';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/readBot';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { Data } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Size of the position in the traded coin: for coin-margined pairs, that is in dollars. Unsigned. */
export const tradedSizeOf = ({ exchangeFSTOrder: trade }: ExchangeOrder) => {
  const [entry] = trade?.portfolio ?? [];
  return new SafeDecimal(entry?.qty_long ?? Number.NaN).plus(entry?.qty_short ?? Number.NaN).abs();
};

/** Closes a part of the position of a futures smart trade at the market price. `quantity` is in the traded coin. */
export const reduceSmartTrade = defineBotChange(
  (bot, quantity: Numeric) => {
    const { isShort, leverage } = bot.exchangeFSTOrder?.displayed ?? {};
    // The size also changes while the position is being opened. It only has to cover the quantity.
    const coversQuantity = !tradedSizeOf(bot).lessThan(quantity);
    return { size: coversQuantity, direction: isShort ? 'short' : 'long', leverage };
  },
  (bot, quantity: Numeric, onOutcome?: OutcomeReporter<Data>) =>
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
);
