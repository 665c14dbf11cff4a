import { lastValueFrom, NEVER, of, throwError } from 'rxjs';
import { expect, test } from 'vitest';
import { computeSlippage, createSlippageCheckFlow } from './slippage';

// Levels contain their quantity under both names.
const level = (price: number, quantity: number) => ({ price, quantity, volume: quantity });
const orderBook = { asks: [level(100, 1), level(101, 2)], bids: [level(99, 1), level(90, 1)] };

// By default, a slippage above 0.5 % is too much (`isExceeded`).
test.each([
  ['buy', 'base', '1', '100', 0, false],
  ['buy', 'base', '1.5', '101', 0.01, true],
  ['buy', 'quote', '150', '101', 0.01, true],
  // More than the book contains.
  ['buy', 'base', '50', '101', 0.01, true],
  ['sell', 'base', '1', '99', 0, false],
] as const)(
  'to %s, measured in the %s coin, an amount of %s reaches the price %s',
  (side, quantityType, quantity, last, slippageRatio, isExceeded) => {
    expect(computeSlippage({ orderBook, side, quantityType, quantity })).toMatchObject({
      estimatedLastPrice: last,
      slippageRatio,
      isExceeded,
    });
  },
);

test('empty orders and books have no slippage, and the threshold itself is not exceeded', () => {
  const order = { side: 'buy', quantityType: 'base', orderBook } as const;
  expect(computeSlippage({ ...order, quantity: 0 })).toBeUndefined();
  expect(computeSlippage({ ...order, quantity: 1, orderBook: { asks: [], bids: [] } })).toBeUndefined();
  expect(computeSlippage({ ...order, quantity: 2, slippageThreshold: 0.01 })?.isExceeded).toBe(false);
});

test("only the user's answer stops an order, not a failed check", async () => {
  const exceeded = computeSlippage({ orderBook, side: 'buy', quantityType: 'base', quantity: 2 });
  /** By default, the slippage is too high and the user declines. */
  const run = (flow: Partial<Parameters<typeof createSlippageCheckFlow>[0]>) =>
    lastValueFrom(
      createSlippageCheckFlow({ checkSlippage: () => of(exceeded), showWarning: () => of(false), ...flow })(
        // The mocked check ignores the order.
        {},
      ),
    );
  // `true`: the order continues. `undefined` is the result of a failed check.
  expect(await run({})).toBe(false);
  expect(await run({ disabled: true, checkSlippage: () => NEVER })).toBe(true);
  expect(await run({ checkSlippage: () => of(undefined) })).toBe(true);
  expect(await run({ showWarning: () => throwError(() => new Error('no sheet')) })).toBe(true);
});
