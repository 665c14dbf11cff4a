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

/**
 * Asks whether to sell the received coins, after the app was closed between the two orders. `sale` is the first order, and
 * `carriesOut` the stored follow-up that this completes. Returns `false` if the new order was not accepted, so that the app asks
 * again at its next start.
 */
const sellReceived = async (
  { coin, amount: firstAmount, nextPair: pair }: SaleStep & { nextPair: Pair },
  sale: SpotOrder,
  carriesOut: FollowUp,
): Promise<boolean> => {
  const amount = await firstValueFrom(loadUnsold(sale, pair));
  if (!(Number(amount) > 0)) return true;
  const step: SaleStep = { coin, pair, amount, isFirstPartial: !isCompletelyFilled(sale, firstAmount) };
  const followUp = createFollowUp(saleFollowUp, step, { carriesOut });
  const baseDisplay = SymbolDataProvider.getCoinDisplay(pair.base);
  const outcome = await change({
    lockKey: coinLockKey(coin),
    kind: 'wallet.sell/received',
    choice: step,
    precondition: expectUnchanged({ displayed: amount, load: () => loadUnsold(sale, pair) }),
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
      const { orderId } = await sellAtMarket(choice, send, followUp);
      return soldBy(choice, orderId);
    },
    onOutcome: (result) =>
      reportOutcome(soldText(step, result.status === 'accepted' ? result.reply : 'unknown'))(result),
  });
  RefreshBalancesFull();
  void queries.refresh(['spotOrders']);
  return outcome.status === 'accepted';
};

const loadSale = async ({ pair }: SaleStep, orderId: string): Promise<SpotOrder> => {
  const sale = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!sale) throw new Error('The order is not filled yet');
  return sale;
};

/** Runs if an order of a sale was found after a lost response, or the app was closed before the coins were sold for USDT. */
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
    const sale = await loadSale(step, reply.orderId);
    return Number(await firstValueFrom(loadUnsold(sale, step.nextPair))) > 0 ? 'risky' : 'nothing';
  },
  stateOf: async (step, { orderId }, isDue) =>
    isDue && step.nextPair
      ? $st('move_sell_rest', {
          coin: SymbolDataProvider.getCoinDisplay(step.coin),
          other: SymbolDataProvider.getCoinDisplay(step.nextPair.base),
        })
      : soldText(step, await soldBy(step, orderId)),
  run: async ({ nextPair, ...step }, { reply, followUp }) =>
    !nextPair || sellReceived({ ...step, nextPair }, await loadSale(step, reply.orderId), followUp),
});

/**
 * Sells a coin for another one first, such as ETH, and then that for USDT. Returns how much was sold. `reportSales` recognizes the
 * error code -2: the first order was accepted, but can't be loaded.
 */
const sellThroughOtherCoin = async (
  first: SaleStep,
  pairs: PairMap,
  send: ChangeTools['send'],
): Promise<Sold> => {
  const { coin, pair, amount: quantity } = first;
  const symbol = `${pair.quote}/USDT`;
  const usdtPair = pairs.get(symbol);
  const firstFollowUp =
    usdtPair && createFollowUp(saleFollowUp, { ...first, nextPair: toStoredPair(usdtPair) });
  const { orderId } = await sellAtMarket(first, send, firstFollowUp);
  const order = await waitUntilFilled(`${pair.base}/${pair.quote}`, orderId);
  if (!order) throw { code: -2, message: 'order not found' };
  if (hasEndedUnfilled(order)) throw new OrderNotFilledError();
  // The received coins stay in the account, such as ETH.
  if (!usdtPair) throw { code: -3, message: `not found changed symbol: ${symbol}` };
  const rest = amountOn(usdtPair, receivedFrom(order).toFixed());
  if (!(Number(rest) > 0))
    throw { code: -4, message: `not found filled_value: ${JSON.stringify(order.exchangeCustomOrder)}` };
  const isFirstPartial = !isCompletelyFilled(order, quantity);
  const second = { coin, pair: toStoredPair(usdtPair), amount: rest, isFirstPartial };
  // Nothing follows the second order, but if its response is lost, the app finds and reports it. Once the order is accepted, the
  // first follow-up (`carriesOut`) is done.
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
  if (!pair) throw { code: -1, message: `${coin} not support trade` };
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
