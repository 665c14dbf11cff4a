/*
 * Runs the creation of a grid bot from form to request with the sheet and the network call mocked,
 * then checks the price rules on their own. `answers` joins the two sides: a test sets the choice
 * in `slippage`, the mocked sheet returns it and counts itself in `asked`. `createOrderAction`
 * passes that choice through build, checks and confirmation, and the mocked `createOrder` shows
 * whether anything was sent.
 */
import { firstValueFrom, of, toArray } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { createOrder } from '@/trade_api/bots/createOrder';
import type { GridForm } from '../grid/gridForm';
import { gridForTests } from '../grid/gridForTests';
import { getCreateOrderRequest } from '../grid/spotGrid';
import { checkChangeSlippageControl, createOrderAction, type GridCreation } from './createGrid';
import { movingGridProblem, priceWarnings } from './priceWarnings';

vi.mock('@/trade_api/bots/createOrder', () => ({ createOrder: vi.fn() }));
/**
 * Vitest moves `vi.mock` above the imports, so state that its factories use must be hoisted too.
 */
const answers = vi.hoisted(() => ({ slippage: undefined as string | undefined, asked: 0 }));
vi.mock('@/component/alert/SelectorSheet', () => ({
  SelectorSheet: () => {
    answers.asked += 1;
    return of(answers.slippage);
  },
}));
beforeEach(() => {
  // `slippage` keeps its value between tests, so a test whose outcome depends on the choice must
  // set it first.
  answers.asked = 0;
  vi.mocked(createOrder)
    .mockReset()
    .mockReturnValue(of({ status: 'open', orderId: '7', orderType: 'grid_v5', orderData: {} }));
});

const form = { ...gridForTests, invest: '50001' };
const creation: GridCreation = {
  form,
  build: (chosen) => ({ gridProParam: getCreateOrderRequest(chosen) }),
  checks: [() => of(true)],
  confirm: (_form, request) => of(request),
};

// "no" keeps the form without a limit, so those cases get past the offer and stop at a later step.
test.each<[string, string | undefined, Partial<GridCreation>]>([
  ['the offer is left', undefined, {}],
  ['the form is wrong', 'no', { form: { ...form, top: '1' } }],
  ['a check says no', 'no', { checks: [() => of(false)] }],
  ['the user does not confirm', 'no', { confirm: () => of(false) }],
])('nothing is sent when %s, and one answer says so', async (_what, slippage, change) => {
  answers.slippage = slippage;
  // `toArray` waits for completion, so `[false]` also proves that no second value follows.
  const ended = createOrderAction({ ...creation, ...change }).pipe(toArray());
  expect(await firstValueFrom(ended)).toEqual([false]);
  expect(createOrder).not.toHaveBeenCalled();
});

test('an accepted limit goes out with the request', async () => {
  answers.slippage = '0.05';
  expect(await firstValueFrom(createOrderAction(creation).pipe(toArray()))).toEqual([true]);
  // The accepted 0.05 is added to the market price: 150 × 1.05 = 157.5.
  const sent = expect.objectContaining({ open_position_buy_limit: '157.5' });
  expect(createOrder).toHaveBeenCalledExactlyOnceWith({ gridProParam: sent }, expect.any(String));
});

// The threshold itself is not large: 50000 USDT gets no offer, 50001 does.
test.each<[Partial<GridForm>, number]>([
  [{}, 1],
  [{ invest: '50000' }, 0],
  [{ openPriceLimit: '0.01' }, 0],
  [{ useAllCoins: true }, 0],
  [{ earnCoin: 'BTC', invest: '1.1' }, 1],
])('a limit is offered for %j: %s times', async (change, times) => {
  await firstValueFrom(checkChangeSlippageControl({ ...form, ...change }));
  expect(answers.asked).toBe(times);
});

test('prices far from the market are named in order', () => {
  const prices = { botType: 'future_grid_v4', trend: 'no_trend', current: 100, top: 200, bottom: 50 };
  const typesOf = (change: object) => priceWarnings({ ...prices, ...change }).map(({ type }) => type);
  // Exactly ten times the current price of 100, and exactly a tenth of it, are still accepted.
  expect(typesOf({ trigger: 1000, stopLoss: 10 })).toEqual([]);
  expect(typesOf({ trigger: 1001, stopLoss: 9, stopLossHigh: 1001 })).toEqual([
    'triggerPriceNonCompliance',
    'slNonCompliance',
    'slNonCompliance',
  ]);
  expect(typesOf({ trigger: 1001, copyType: 'copy_trade' })).toEqual([]);
  expect(typesOf({ stopLoss: 9, stopLossType: 'profit_ratio' })).toEqual([]);
  expect(typesOf({ botType: 'grid_v5', bottom: 1 })).toEqual(['rangeNonCompliance']);
  const moving = { ...prices, trend: 'long', isMoving: true };
  expect(movingGridProblem(moving)).toBeUndefined();
  // The current price of 100 is within 50 to 200, but a trigger of 49 is already enough for a
  // problem.
  expect(movingGridProblem({ ...moving, trigger: 49 })).toBe(
    'bot.futures.grid.move.check.desc.trigger.bottom',
  );
});
