/*
 * Checks that a confirmation only counts for the order as the user saw it. Each case opens a form
 * at the current price, moves the price by 5 % while the mocked confirmation is open, and then
 * confirms. The order must go out if the move leaves it as good or better for the user, and be
 * stopped with a message otherwise. Manual orders and one-click positions have a table of cases
 * each, which `moves` expands into one test per direction.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { defer, firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { useToasts } from '@/component/toast/toasts';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { querySymbolTicker } from '@/trade_api/spot/tickers';
import { changeFutures } from '@/trade_api/futuresRequests';
import { type Exits, noExits } from '../../exits/exit';
import { OneClickAPI } from '../../oneClick/OneClickAPI';
import { own } from '../../open/funding';
import { leverageTiersOf } from '../../pair/leverageTiers';
import { emptyEntry, type OrderEntry } from './byHand/orderEntry';
import { useSubmit } from './byHand/useSubmit';
import { emptyEntry as emptyOpening, type OpeningEntry } from './oneClick/openingEntry';
import { useExitProblem } from './oneClick/useExitProblem';
import { useOpening } from './oneClick/useOpening';

// While its sheet is open, the price moves. Then the user says yes.

const sheet = vi.hoisted(() => ({ isOpen: async () => {}, said: '' }));
// Vitest moves `vi.mock` above the imports, so the factory can only use `sheet` because that is
// created with `vi.hoisted`.
vi.mock('@/trade_api/views/confirmOrder', () => ({
  confirmOrder: ({ rows }: { rows: readonly { value: string }[] }) =>
    defer(async () => {
      sheet.said = rows.map(({ value }) => value).join(' | ');
      // The price has moved before the answer is emitted, so whatever the form checks after the
      // confirmation sees the new price.
      await sheet.isOpen();
      return true;
    }),
}));
// What is sent ends here: positions would change what the next order may be.
vi.mock('@/trade_api/futuresRequests', async (original) => ({
  ...(await original<object>()),
  changeFutures: vi.fn(() => of({ id: '1', trigger_id: '2', orders: [] })),
}));

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
const { turn } = shareExchangeForTests({ isEnableManualAccount: true });
/**
 * Set before each test. While the tables below are built it is still 0, so their entries are
 * functions: a direct `at(0.97)` would give 0.00.
 */
let price = 0;
const at = (factor: number) => new SafeDecimal(price).times(factor).toFixed(2);
// Tests move the price, so it is read anew for `at` to be relative to the current one. The calls
// of `changeFutures` are cleared because each test counts its own.
beforeEach(async () => {
  price = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
  vi.mocked(changeFutures).mockClear();
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(of({ hm_order_id: '3' }));
});

/**
 * Returns a function, so that nothing moves until the mocked confirmation calls it.
 */
const move = (factor: number) => async () => {
  await turn('price', { coin: 'BTC', factor });
  await turn('clock', { shift: 2000 });
};
const changed = /^Something changed/;

/** Each with the factor of the price, and whether the order may go out then. */
const moves = (whenHigher: boolean, whenLower: boolean) =>
  [
    [1.05, whenHigher],
    [0.95, whenLower],
  ] as const;

/**
 * `stop` is no field of the entry. The test takes it out and enters it through the exits of the
 * form.
 */
type Typed = () => Partial<OrderEntry> & { stop?: string };
/**
 * With a starting price of 100, the price moves to 105 or 95. A market purchase may go out at 95
 * but not at 105, a short sale the other way round. A limit of 98 still waits at 105, but would
 * trade at once at 95. A trigger must stay on its side of the price: 97 is passed at 95, and 103
 * at 105. The stop-loss of 97 blocks the fall, too, as it would be above the new price of 95.
 */
const byHand: Record<string, [Typed, whenHigher: boolean, whenLower: boolean]> = {
  'a purchase at the market': [() => ({ kind: 'market' }), false, true],
  'a short sale at the market': [() => ({ kind: 'market', side: 'SELL' }), true, false],
  'a purchase with a stop-loss': [() => ({ kind: 'market', stop: at(0.97) }), false, false],
  'a limit below the price': [() => ({ kind: 'limit', price: at(0.98) }), true, false],
  'one that may only wait': [() => ({ kind: 'limit', price: at(0.98), isPostOnly: true }), true, false],
  'a trigger below the price': [() => ({ kind: 'trigger', triggerPrice: at(0.97) }), true, false],
  'a trigger above the price': [() => ({ kind: 'trigger', triggerPrice: at(1.03) }), false, true],
  'a split order': [() => ({ kind: 'grid', low: at(0.97), high: at(0.99), count: '3' }), true, false],
};
/**
 * Gives two rows per order, 16 in all. `typed` comes last because the title only uses the first
 * three values.
 */
const cases = Object.entries(byHand).flatMap(([name, [typed, ...sent]]) =>
  moves(...sent).map(([factor, isSent]) => [name, factor, isSent, typed] as const),
);

test.each(cases)('%s, while the price moves by %d: sent is %s', async (_, factor, isSent, typed) => {
  const { stop, ...chosen } = typed();
  const entry: OrderEntry = {
    ...emptyEntry('market'),
    amount: '100',
    triggerPriceType: 'LASTPRICE',
    hasExits: stop !== undefined,
    ...chosen,
  };
  const toasts = renderHook(useToasts);
  const form = renderHook(() => useSubmit({ symbol, entry, title: 'Buy', change: () => {} }));
  // The form needs a current price before the submission, or there would be nothing from which the
  // price could move.
  await waitFor(() => expect(form.result.current).toMatchObject({ isReady: true, form: { curPrice: /./ } }));
  if (stop) act(() => form.result.current.exits.change('sl', { value: stop }));
  // Set just before submitting, so the form has been filled in at the old price.
  sheet.isOpen = move(factor);
  await act(() => form.result.current.submit());
  expect(toasts.result.current.at(-1)?.text).toMatch(isSent ? 'Order placed' : changed);
  expect(changeFutures).toHaveBeenCalledTimes(isSent ? 1 : 0);
});

type Chosen = () => Partial<OpeningEntry> & { stop?: string };
/**
 * All are purchases, so the directions match those of the manual table. 'OneClick' behaves like a
 * market order here: a higher price stops it, a lower one doesn't.
 */
const oneClick: Record<string, [Chosen, whenHigher: boolean, whenLower: boolean]> = {
  'at the market': [() => ({ mode: 'Market' }), false, true],
  'at the market, with a stop-loss': [() => ({ mode: 'Market', stop: at(0.97) }), false, false],
  'at the best price': [() => ({ mode: 'OneClick' }), false, true],
  'at a trigger below the price': [() => ({ mode: 'Trigger', price: at(0.97) }), true, false],
  'at a trigger above the price': [() => ({ mode: 'Trigger', price: at(1.03) }), false, true],
  'at a limit': [() => ({ mode: 'Limit', price: at(0.98) }), true, false],
};
/**
 * Partial outcomes for `toMatchObject`. A stopped position must carry the message about the
 * change, so a refusal for another reason fails the test.
 */
const ends = {
  sent: { end: 'accepted' },
  stopped: { end: 'refused', error: { message: expect.stringMatching(changed) } },
};
const openings = Object.entries(oneClick).flatMap(([name, [chosen, ...sent]]) =>
  moves(...sent).map(([factor, isSent]) => [name, factor, isSent, chosen] as const),
);

test.each(openings)(
  'a position %s, while the price moves by %d: sent is %s',
  async (_, factor, isSent, chosen) => {
    const { stop, ...entry } = chosen();
    const exits: Exits = [noExits[0], { mode: 'sl', by: 'price', value: stop ?? '' }];
    const opening = { symbol, investInfo: { invest: '100' }, leverage: 10 };
    // The form keeps the starting price as `latestPrice`, as nothing renders it again with the
    // moved one. The hook returns the function that opens the position, which is why
    // `result.current` is called directly below.
    const form = renderHook(() =>
      useOpening({
        ...opening,
        shown: symbol,
        entry: { ...emptyOpening('Market'), ...entry },
        exits,
        exitProblem: useExitProblem({ ...opening, triggerPrice: entry.price }, exits),
        funding: own,
        available: '1000',
        slippageOf: () => '0.005',
        latestPrice: price,
        onOpened: () => {},
      }),
    );
    await queries.fetch(leverageTiersOf(symbol.symbol));
    sheet.isOpen = move(factor);
    const end = await act(() => form.result.current('BUY', 'Buy'));
    expect(end).toMatchObject(ends[isSent ? 'sent' : 'stopped']);
    expect(OneClickAPI.createOrder).toHaveBeenCalledTimes(isSent ? 1 : 0);
    // `price` is still the starting price. A trigger at 1.03 times it is confirmed with '≥ ', one
    // at 0.97 with '≤ '. Without an entered price, the comparison with NaN is false and gives '≤
    // ', which must then be absent, as only trigger orders name a condition.
    const sign = Number(entry.price) > price ? '≥ ' : '≤ ';
    expect(sheet.said.includes(sign)).toBe(entry.mode === 'Trigger');
  },
);
