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

/** Changes of the price after which an order is still sent. */
export type AcceptedChanges = readonly ('higher' | 'lower' | 'unknown')[];

/** Events during the confirmation, and the error if the order must not be sent. */
export const priceEventsForTests = (movePrice: Sandbox['movePrice'], accepted: AcceptedChanges) => {
  const move = (factor: number) => async () => {
    await movePrice('BTC', factor);
  };
  return [
    ['the price rises by 5 %', move(1.05), accepted.includes('higher') ? undefined : priceMovedText],
    ['the price falls by 5 %', move(0.95), accepted.includes('lower') ? undefined : priceMovedText],
    ['the price rises a little', move(1.005), undefined],
    ['the price falls a little', move(0.995), undefined],
    [
      'the price becomes unknown',
      replacePrices(of(0)),
      accepted.includes('unknown') ? undefined : noPricesText,
    ],
  ] as const;
};
