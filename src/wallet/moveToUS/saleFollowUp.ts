import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { reportOutcome } from '@/change/reportOutcome';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { orderNameOf } from '@/order/submit/orderNameOf';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { findTrade } from '@/wallet/conversion/findTrade';
import { coinLockKey } from './saleLocks';
import {
  isCompletelyFilled,
  loadUnsold,
  orderOf,
  type Pair,
  type SaleStep,
  sellAtMarket,
  soldBy,
  soldText,
} from './saleOrders';

// `sellCoin` sells a coin without a USDT pair in two orders: DOGE for ETH, and then the ETH for USDT. Both are sent with the
// follow-up below, which only runs if the app was closed, or if a response was lost:
//
// - After the first order, the user still has the ETH. The follow-up offers to sell it on `nextPair`.
// - The second order has no `nextPair`. The follow-up only reports what was sold.

/**
 * Places the missing second order, if the user agrees. `firstOrder` has sold the chosen coin, and `firstFollowUp` is its stored
 * follow-up. Returns `false` if the second order was not accepted, so that the app asks again at its next start.
 */
const completeSale = async (
  { coin, amount: firstAmount, nextPair: pair }: SaleStep & { nextPair: Pair },
  firstOrder: SpotOrder,
  firstFollowUp: FollowUp,
): Promise<boolean> => {
  const amount = await firstValueFrom(loadUnsold(firstOrder, pair));
  const hasUnsold = Number(amount) > 0;
  if (!hasUnsold) return true;
  const isFirstPartial = !isCompletelyFilled(firstOrder, firstAmount);
  const second: SaleStep = { coin, pair, amount, isFirstPartial };
  const secondFollowUp = createFollowUp(saleFollowUp, second, { replacedFollowUp: firstFollowUp });
  const baseDisplay = SymbolDataProvider.getCoinDisplay(pair.base);
  const outcome = await change({
    lockKey: coinLockKey(coin),
    kind: 'wallet.sell/received',
    choice: second,
    precondition: expectUnchanged({ displayed: amount, load: () => loadUnsold(firstOrder, pair) }),
    steps: async (choice, { askUser, check, send }) => {
      await askUser(
        confirmDelayedOrder({
          pair: { ...pair, baseDisplay },
          side: 'SELL',
          amount,
          text: $st('move_sell_rest', {
            coin: SymbolDataProvider.getCoinDisplay(coin),
            other: baseDisplay,
          }),
        }),
      );
      await check(() =>
        checkSlippageWithWarning({
          pair,
          side: 'SELL',
          quantity: amount,
          quantityType: 'base',
          tradeType: 'spot',
        }),
      );
      const { orderId } = await sellAtMarket(choice, send, secondFollowUp);
      return soldBy(choice, orderId);
    },
    onOutcome: (result) => {
      const sold = result.status === 'accepted' ? result.reply : 'unknown';
      reportOutcome(soldText(second, sold))(result);
    },
  });
  RefreshBalancesFull();
  void queries.refresh(['spotOrders']);
  return outcome.status === 'accepted';
};

const loadOrder = async ({ pair }: SaleStep, orderId: string): Promise<SpotOrder> => {
  const order = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!order) throw new Error('The order is not filled yet');
  return order;
};

export const saleFollowUp = defineFollowUp({
  kind: 'wallet.sell',
  find: (step: SaleStep, sent) => findTrade(sent, orderOf(step)),
  noticeTitle: ({ pair, amount }) => {
    const baseDisplay = SymbolDataProvider.getCoinDisplay(pair.base);
    const quoteDisplay = SymbolDataProvider.getCoinDisplay(pair.quote);
    return orderNameOf({ symbol: { baseDisplay, quoteDisplay }, side: 'SELL', amount });
  },
  remaining: async (step, { reply }) => {
    if (!step.nextPair) return 'nothing';
    const firstOrder = await loadOrder(step, reply.orderId);
    const unsold = await firstValueFrom(loadUnsold(firstOrder, step.nextPair));
    return Number(unsold) > 0 ? 'askUser' : 'nothing';
  },
  noticeText: async (step, { reply: { orderId }, isDue }) => {
    if (!isDue || !step.nextPair) return soldText(step, await soldBy(step, orderId));
    return $st('move_sell_rest', {
      coin: SymbolDataProvider.getCoinDisplay(step.coin),
      other: SymbolDataProvider.getCoinDisplay(step.nextPair.base),
    });
  },
  run: async ({ nextPair, ...step }, { reply, followUp }) => {
    if (!nextPair) return true;
    return completeSale({ ...step, nextPair }, await loadOrder(step, reply.orderId), followUp);
  },
});
