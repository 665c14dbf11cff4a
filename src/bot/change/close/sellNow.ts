import { map } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { ExchangeOrderStatus } from '@/base/trade/orderTypes';
import { withoutPrecondition } from '@/bot/change/changeBot';
import { changeSetting } from '@/bot/change/changeSetting';
import { takeProfit } from '@/bot/change/money/fundRequests';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';

/** Coins that a trailing take-profit or a smart trade will sell; 0 before the purchase. */
export const coinsToSell = ({
  exchangeTrailingStopLimitOrder: trailing,
  exchangeSmartTradeOrder: smart,
}: ExchangeOrder): number => {
  // `buy` is the purchase price: 0 if the order sells coins that the user already had.
  if (trailing) return trailing.buy === 0 ? trailing.amount : trailing.buy_amount;
  if (!smart || smart.smartType === 'smart_trade_buy_only') return 0;
  return smart.smartType === 'smart_trade_sell_only' ? smart.amount : smart.buy_amount;
};

/** Sells the coins immediately instead of waiting for the price, which completes the order. */
export const sellNow = (bot: ExchangeOrder) =>
  changeSetting(withoutPrecondition(bot, 'sells all coins that the order still holds'), {
    kind: 'sellNow',
    choice: {},
    send: (_, requestId) =>
      takeProfit(bot.id, requestId).pipe(
        map((isDone) => {
          if (!isDone) throw new Error($st('bot_sell_now_failed'));
          return isDone;
        }),
      ),
    // After a lost response, this state proves the sale. `canceled` doesn't: such an order was closed without selling its coins.
    isAlreadyApplied: ({ state }) => state === ExchangeOrderStatus.filled,
    // Required, as the sale closes the order.
    checksClosedBots: true,
    done: $st('bot_sell_now_done'),
  });
