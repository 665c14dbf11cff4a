import { futuresSmartTradeClosePosition } from '@/bot/change/botActions';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { expectBotUnchanged, type InitialBot } from '@/bot/change/readBot';
import type { Data } from '@/network/answer/fields';
import { type Numeric, SafeDecimal } from '@/network/number/SafeDecimal';

/** Size of the position in the traded coin: for coin-margined pairs, that is in dollars. Unsigned. */
export const tradedSizeOf = ({ exchangeFSTOrder: trade }: InitialBot) => {
  const [entry] = trade?.portfolio ?? [];
  return new SafeDecimal(entry?.qty_long ?? Number.NaN).plus(entry?.qty_short ?? Number.NaN).abs();
};

/** Closes a part of the position of a futures smart trade at the market price. `quantity` is in the traded coin. */
export const reduceSmartTrade = (bot: InitialBot, quantity: Numeric, onOutcome?: OutcomeReporter<Data>) =>
  changeBot(
    bot,
    'reduce',
    { quantity: new SafeDecimal(quantity).toFixed() },
    expectBotUnchanged(bot),
    (requested, { send }) => {
      const body = { mode: 'market', price: null, ...requested };
      return send('liquidate', body, {
        request: (requestId) =>
          futuresSmartTradeClosePosition({ orderId: bot.id, orderType: bot.orderType, ...body }, requestId),
        createsRecord: true,
      });
    },
    onOutcome,
  );
