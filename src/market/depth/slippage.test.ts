import { lastValueFrom, NEVER, of, throwError } from 'rxjs';
import { expect, test } from 'vitest';
import { computeSlippage, createSlippageCheckFlow } from './slippage';

const level = (price: number, quantity: number) => ({ price, quantity, volume: quantity });
const orderBook = { asks: [level(100, 1), level(101, 2)], bids: [level(99, 1), level(90, 1)] };

test.each([
  ['buy', 'base', '1', '100', 0, false],
  ['buy', 'base', '1.5', '101', 0.01, true],
  ['buy', 'quote', '150', '101', 0.01, true],
  ['buy', 'base', '50', '101', 0.01, true],
  ['sell', 'base', '1', '99', 0, false],
] as const)('to %s by %s: %s reaches %s', (side, quantityType, quantity, last, slippageRatio, isExceeded) => {
  expect(computeSlippage({ orderBook, side, quantityType, quantity })).toMatchObject({
    estimatedLastPrice: last,
    slippageRatio,
    isExceeded,
  });
});

test('an order that changes nothing has no slippage, and a limit that is just met is kept', () => {
  const order = { side: 'buy', quantityType: 'base', orderBook } as const;
  expect(computeSlippage({ ...order, quantity: 0 })).toBeUndefined();
  expect(computeSlippage({ ...order, quantity: 1, orderBook: { asks: [], bids: [] } })).toBeUndefined();
  expect(computeSlippage({ ...order, quantity: 2, slippageThreshold: 0.01 })?.isExceeded).toBe(false);
});

test('only the answer of the user stops an order', async () => {
  const far = computeSlippage({ orderBook, side: 'buy', quantityType: 'base', quantity: 2 });
  const ask = (flow: Partial<Parameters<typeof createSlippageCheckFlow>[0]>) =>
    lastValueFrom(
      createSlippageCheckFlow({ checkSlippage: () => of(far), showWarning: () => of(false), ...flow })({}),
    );
  expect(await ask({})).toBe(false);
  expect(await ask({ disabled: true, checkSlippage: () => NEVER })).toBe(true);
  expect(await ask({ checkSlippage: () => of(undefined) })).toBe(true);
  expect(await ask({ showWarning: () => throwError(() => new Error('no sheet')) })).toBe(true);
});
