import { firstValueFrom } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { change, type ChangeTools } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { createFollowUp, defineFollowUp, type FollowUp } from '@/change/recovery/followUps';
import { reportOutcome } from '@/change/reportOutcome';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import { checkSlippageWithWarning } from '@/order/submit/checkSlippage';
import { confirmDelayedOrder } from '@/order/submit/confirmDelayedOrder';
import { orderNameOf } from '@/order/submit/orderNameOf';
import { hasEndedUnfilled } from '@/spot/orders/orderRequests';
import type { SpotOrder } from '@/spot/orders/SpotOrder';
import { waitUntilFilled } from '@/spot/orders/waitUntilFilled';
import { RefreshBalancesFull } from '@/wallet/balances/fullBalance';
import { findTrade, OrderNotFilledError } from '@/wallet/conversion/findTrade';
import { amountOn, type PairMap, pairToSellOn } from './coinsToSell';
import {
  isCompletelyFilled,
  loadUnsold,
  orderOf,
  type Pair,
  receivedFrom,
  type SaleStep,
  sellAtMarket,
  type Sold,
  soldBy,
  soldText,
  toStoredPair,
} from './saleOrders';

// Sells coins for USDT before a user moves to another edition of the app. A coin without a USDT pair takes two orders: it is sold
// for another coin, such as ETH, and then that for USDT. If the app is closed between them, the user still has the ETH. So the
// second order is stored as a follow-up of the first one, and the app offers it at its next start (`sellReceived`).

/** Locked while several coins are being sold one after another. Each coin has its own lock, too: `coinLockKey`. */
export const saleLockKey = 'move';
export const coinLockKey = (coin: string) => `${saleLockKey}/${coin}`;

/** Error codes of `MoveUSSellCoin`. */
const errorCodes = {
  noMarket: -1,
  /** The first of two orders was accepted, but can't be loaded. `reportSales` recognizes this code. */
  orderNotFound: -2,
  /** The coin that the first order brought has no USDT pair. It stays in the account. */
  noUsdtPair: -3,
  /** The first order brought too little for a second one, or an unknown amount. */
  nothingToSell: -4,
} as const;

/**
 * Places the second order after the app was closed between the two, if the user agrees. `firstOrder` has sold the chosen coin, and
 * `firstFollowUp` is its stored follow-up. Returns `false` if the second order was not accepted, so that the app asks again at its
 * next start.
 */
const sellReceived = async (
  { coin, amount: firstAmount, nextPair: pair }: SaleStep & { nextPair: Pair },
  firstOrder: SpotOrder,
  firstFollowUp: FollowUp,
): Promise<boolean> => {
  const amount = await firstValueFrom(loadUnsold(firstOrder, pair));
  const hasUnsold = Number(amount) > 0;
  if (!hasUnsold) return true;
  const isFirstPartial = !isCompletelyFilled(firstOrder, firstAmount);
  const second: SaleStep = { coin, pair, amount, isFirstPartial };
  const secondFollowUp = createFollowUp(saleFollowUp, second, { carriesOut: firstFollowUp });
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

/**
 * Follow-up of both orders, for a lost response, or if the app was closed. After the first order, it offers to sell the received
 * coins on `nextPair`. The second order has no `nextPair`: its follow-up only reports what was sold.
 */
export const saleFollowUp = defineFollowUp({
  kind: 'wallet.sell',
  find: (step: SaleStep, sent) => findTrade(sent, orderOf(step)),
  nameOf: ({ pair, amount }) => {
    const baseDisplay = SymbolDataProvider.getCoinDisplay(pair.base);
    const quoteDisplay = SymbolDataProvider.getCoinDisplay(pair.quote);
    return orderNameOf({ symbol: { baseDisplay, quoteDisplay }, side: 'SELL', amount });
  },
  remaining: async (step, { reply }) => {
    if (!step.nextPair) return 'nothing';
    const firstOrder = await loadOrder(step, reply.orderId);
    const unsold = await firstValueFrom(loadUnsold(firstOrder, step.nextPair));
    // `risky`: the app doesn't sell them without asking the user.
    return Number(unsold) > 0 ? 'risky' : 'nothing';
  },
  stateOf: async (step, { orderId }, isDue) => {
    if (!isDue || !step.nextPair) return soldText(step, await soldBy(step, orderId));
    return $st('move_sell_rest', {
      coin: SymbolDataProvider.getCoinDisplay(step.coin),
      other: SymbolDataProvider.getCoinDisplay(step.nextPair.base),
    });
  },
  run: async ({ nextPair, ...step }, { reply, followUp }) => {
    if (!nextPair) return true;
    return sellReceived({ ...step, nextPair }, await loadOrder(step, reply.orderId), followUp);
  },
});

/** Sells a coin for another one first, such as ETH, and then that for USDT. Returns how much was sold. */
const sellThroughOtherCoin = async (
  first: SaleStep,
  pairs: PairMap,
  send: ChangeTools['send'],
): Promise<Sold> => {
  const { coin, pair } = first;
  const symbol = `${pair.quote}/USDT`;
  const usdtPair = pairs.get(symbol);
  const firstFollowUp =
    usdtPair && createFollowUp(saleFollowUp, { ...first, nextPair: toStoredPair(usdtPair) });
  const { orderId } = await sellAtMarket(first, send, firstFollowUp);
  const firstOrder = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!firstOrder) throw { code: errorCodes.orderNotFound, message: 'order not found' };
  if (hasEndedUnfilled(firstOrder)) throw new OrderNotFilledError();
  if (!usdtPair) throw { code: errorCodes.noUsdtPair, message: `not found changed symbol: ${symbol}` };
  const received = amountOn(usdtPair, receivedFrom(firstOrder).toFixed());
  const canSellReceived = Number(received) > 0;
  if (!canSellReceived)
    throw {
      code: errorCodes.nothingToSell,
      message: `not found filled_value: ${JSON.stringify(firstOrder.exchangeCustomOrder)}`,
    };
  const isFirstPartial = !isCompletelyFilled(firstOrder, first.amount);
  const second = { coin, pair: toStoredPair(usdtPair), amount: received, isFirstPartial };
  // `carriesOut`: once the second order is accepted, the follow-up of the first one is no longer needed.
  const secondFollowUp = createFollowUp(saleFollowUp, second, { carriesOut: firstFollowUp });
  const trade = await sellAtMarket(second, send, secondFollowUp);
  const sold = await soldBy(second, trade.orderId);
  // Only the first order was filled.
  if (sold === 'not') throw new OrderNotFilledError();
  return isFirstPartial ? 'part' : sold;
};

/**
 * Sells a coin for USDT, for users who move to the edition for the United States. Without a USDT pair, sells it for another coin
 * first, and then sells that. Returns how much was sold.
 */
export const MoveUSSellCoin = async (
  { coin, amount }: { coin: string; amount: string },
  pairs: PairMap,
  { check, send }: ChangeTools,
): Promise<Sold> => {
  const pair = pairToSellOn(coin, pairs);
  if (!pair) throw { code: errorCodes.noMarket, message: `${coin} not support trade` };
  const quantity = amountOn(pair, amount);
  await check(() =>
    checkSlippageWithWarning({
      title: $st('move_slippage', { coin: SymbolDataProvider.getCoinDisplay(coin) }),
      pair: { base: pair.base, quote: pair.quote },
      side: 'SELL',
      quantity,
      quantityType: 'base',
      tradeType: 'spot',
    }),
  );
  const first = { coin, pair: toStoredPair(pair), amount: quantity };
  if (pair.quote !== 'USDT') return sellThroughOtherCoin(first, pairs, send);
  const { orderId } = await sellAtMarket(first, send);
  return soldBy(first, orderId);
};
