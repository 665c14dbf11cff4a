import { defer, type Observable, of } from 'rxjs';
import { vi } from 'vitest';
import * as tickers from '@/market/ticker/askTickers';
import * as confirmation from '@/order/views/confirmOrder';
import type { Sandbox } from '../../../../sandbox/startSandbox';

// For tests in which something changes while the confirmation of an order is open, and the user then confirms.

/** Mocks the confirmation: the user confirms after `event`. */
export const confirmAfterForTests = (event: () => Promise<unknown>) =>
  vi.spyOn(confirmation, 'confirmOrder').mockImplementation(() =>
    defer(async () => {
      await event();
      return true;
    }),
  );

export const priceMovedText = /^Something changed/;
export const noPricesText = /^Current figures could not be loaded/;

/** Replaces all further responses of the price service. */
export const replacePrices = (response: Observable<number>) => async () => {
  vi.spyOn(tickers, 'queryCurrentPrice').mockReturnValue(response);
};

interface OrderCase<Input> {
  /** The user's input. A function, as it can depend on the current price. */
  input: Input;
  /** Changes of the price after which the order is still sent. After all others, it is rejected. */
  sentIfPriceIs: readonly ('higher' | 'lower' | 'unknown')[];
}

/** Names the orders in the titles of the tests. */
export type OrderCases<Input> = Record<string, OrderCase<Input>>;

/**
 * Combines each order with each event that can happen to the price while the user confirms it. Returns rows for `test.each`: the
 * names of both, and the data of the test. `expectedError` is undefined if the order must be sent.
 */
export const withPriceEventsForTests = <Input>(
  movePrice: Sandbox['movePrice'],
  orders: OrderCases<Input>,
) => {
  const move = (factor: number) => async () => {
    await movePrice('BTC', factor);
  };
  return Object.entries(orders).flatMap(([orderName, { input, sentIfPriceIs }]) => {
    const errorUnlessSentIf = (change: 'higher' | 'lower' | 'unknown', error: RegExp) =>
      sentIfPriceIs.includes(change) ? undefined : error;
    const events = [
      ['the price rises by 5 %', move(1.05), errorUnlessSentIf('higher', priceMovedText)],
      ['the price falls by 5 %', move(0.95), errorUnlessSentIf('lower', priceMovedText)],
      ['the price rises a little', move(1.005), undefined],
      ['the price falls a little', move(0.995), undefined],
      ['the price becomes unknown', replacePrices(of(0)), errorUnlessSentIf('unknown', noPricesText)],
    ] as const;
    return events.map(
      ([eventName, simulateEvent, expectedError]) =>
        [orderName, eventName, { input, simulateEvent, expectedError }] as const,
    );
  });
};
