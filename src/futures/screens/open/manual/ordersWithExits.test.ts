/*
 * Runs a table of purchases through one scenario against a simulated exchange that starts afresh
 * for each test. Each case places an order on top of a position held earlier, may edit or cancel
 * part of it, and then lets the price fall in two steps: first to fill the order, then to set off
 * its stop-loss. The position size read after each step shows what was opened and what was closed.
 * A separate test starts from a short position instead.
 */
import { expect, test, vi } from 'vitest';
import { cancelOrder } from '@/futures/orders/cancelOrder';
import { editOrder } from '@/futures/orders/editOrder';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import {
  editDialogs,
  fetchOpenOrders,
  fetchPositionSize,
  fetchTriggers,
  movePriceTo,
  orderHandlers,
  ownQuantity,
  placePurchase,
  placeSplitPurchase,
  priceAt,
  purchaseForm,
  setExitsAfter,
  startSandboxForEachTest,
  symbol,
  trade,
} from './ordersForTests';
import { placeTriggerOrder } from './placeTriggerOrder';

// Orders with a stop-loss, from the form to the stop: it closes what the order has opened, and leaves what the user held before.

startSandboxForEachTest();

/**
 * Takes the first open order, so it suits cases that place a single one. The new price, 6 % below
 * the initial one, is still reached by the fall to 0.88.
 */
const editAmount = async (amount: string) => {
  const [order] = await fetchOpenOrders();
  if (!order) throw new Error('There is no order');
  const outcome = await editOrder(order, { price: priceAt(0.94), amount }, symbol, editDialogs);
  expect(outcome).toMatchObject({ status: 'accepted' });
};
/**
 * The highest price of a split purchase is 0.95 of the initial one. Cancelling that part leaves
 * three of 0.00321, which is 0.00963.
 */
const cancelHighestOrder = async () => {
  const [highest] = (await fetchOpenOrders()).toSorted((a, b) => Number(b.price) - Number(a.price));
  if (highest) await cancelOrder(highest, () => {});
};

interface OrderCase {
  place: () => Promise<{ status: string }>;
  /** Changes the order before it is filled. */
  change?: () => Promise<unknown>;
  /** Quantity that the order has opened when the price has fallen by 12 %. Undefined if it depends on the price. */
  opened?: string;
}

const orders: Record<string, OrderCase> = {
  'a limit order': { place: placePurchase, opened: '0.01' },
  'a post-only order': { place: () => placePurchase({ orderType: 'POST' }), opened: '0.01' },
  'an order that follows the book': {
    place: () =>
      placePurchase({
        level: { tier: { direction: 'sameDirection', level: 5 }, isChasing: true },
        price: priceAt(0.999),
      }),
    opened: '0.01',
  },
  'a market order': {
    place: () => placePurchase({ orderType: 'MARKET_QTY', price: undefined }),
    opened: '0.01',
  },
  'an order by value': {
    place: () =>
      placePurchase({ orderType: 'MARKET', price: undefined, investSide: 'quote', amount: '777.77' }),
  },
  'a trigger order': {
    place: () =>
      placeTriggerOrder(
        {
          form: purchaseForm(),
          trigger: { priceType: 'LASTPRICE', orderType: 'MARKET_QTY', triggerPrice: priceAt(0.95) },
        },
        {
          ...orderHandlers,
          check: () => true,
          followUp: (order) => setExitsAfter({ as: 'trigger', order }),
        },
      ),
    opened: '0.01',
  },
  'an order that was enlarged': {
    place: placePurchase,
    change: () => editAmount('0.02345'),
    opened: '0.02345',
  },
  'an order that was reduced': {
    place: placePurchase,
    change: () => editAmount('0.00456'),
    opened: '0.00456',
  },
  'a split order': { place: placeSplitPurchase, opened: '0.01284' },
  'a split order without its first part': {
    place: placeSplitPurchase,
    change: cancelHighestOrder,
    opened: '0.00963',
  },
};

/** Waits until each open order has its stop-loss, or the position has one if the order was filled immediately. */
const waitForStopLosses = () =>
  vi.waitFor(async () => {
    // Checking for SELL leaves out a trigger order that is itself a purchase waiting for a lower
    // price.
    const stopLosses = (await fetchTriggers()).filter(
      ({ trigger_type, side }) => trigger_type === 'LESS_EQUAL' && side === 'SELL',
    );
    // Four open parts need four stop-losses. With no open order, the minimum of 1 stands for the
    // stop-loss of the position.
    expect(stopLosses).toHaveLength(Math.max(1, (await fetchOpenOrders()).length));
  });

test.each(Object.entries(orders))(
  'the stop-loss of %s closes what it has opened',
  async (_, { place, change, opened }) => {
    // This holding of 0.01234 must survive, so a stop-loss that closes the whole position fails
    // the test.
    await trade('BUY');
    expect(await place()).toMatchObject({ status: 'accepted' });
    await waitForStopLosses();
    await change?.();
    await waitForStopLosses();
    // 0.88 is below the lowest purchase price, 0.9, but above the stop-loss at 0.8.
    await movePriceTo(0.88);
    const openedQuantity = new SafeDecimal(await fetchPositionSize()).minus(ownQuantity);
    expect(openedQuantity.greaterThan(0)).toBe(true);
    // Without a fixed `opened`, only the check above counts.
    expect(openedQuantity.toFixed()).toBe(opened ?? openedQuantity.toFixed());
    await movePriceTo(0.78);
    expect(await fetchPositionSize()).toBe(ownQuantity);
  },
);

test('an order that would only close a short position has a stop-loss if that is closed before', async () => {
  await trade('SELL');
  await placePurchase();
  await vi.waitFor(async () => expect(await fetchTriggers()).toHaveLength(1));
  // Buying 0.01234 closes the short position, so the waiting purchase of 0.01 now opens a long
  // one.
  await trade('BUY');
  await movePriceTo(0.88);
  expect(await fetchPositionSize()).toBe('0.01');
  await movePriceTo(0.78);
  expect(await fetchPositionSize()).toBe('0');
});
