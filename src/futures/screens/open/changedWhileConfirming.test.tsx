/*
 * Submits orders through the manual form and the one-click form while a mocked confirmation moves
 * the price, trades elsewhere or changes a leader's profit share, then checks whether an order
 * still goes out. The tables hold inputs and events as functions, which the tests call once the
 * current price is known. Each test renders the form, puts its event into `sheet.whileOpen` and
 * submits; the mocked confirmation runs that event and then agrees. The responses of the price
 * service and the displayed texts are shared through hoisted objects, so an event has to be set
 * before the submit it belongs to.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { defer, firstValueFrom, NEVER, type Observable, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { OutdatedError } from '@/change/checks';
import { useToasts } from '@/component/toast/toasts';
import { type Exits, noExits } from '@/futures/exits/exit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { ownBalance } from '@/futures/open/investmentSource';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { changeFutures } from '@/futures/requests';
import type { BookLevel } from '@/futures/terms/bookLevel';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { queryCurrentPrice, querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { emptyEntry, type OrderEntry } from './manual/orderEntry';
import { useSubmit } from './manual/useSubmit';
import { emptyEntry as emptyOpening, type OpeningEntry } from './oneClick/openingEntry';
import { useExitProblem } from './oneClick/useExitProblem';
import { useOpening } from './oneClick/useOpening';

// Prices or positions change while the confirmation is open, and the user then confirms.

/** The mocked confirmation: `whileOpen` runs before the user confirms. The texts are those that it has displayed. */
const sheet = vi.hoisted(() => ({ whileOpen: async () => {}, rowsText: '', liquidation: '' }));
/** Replaces the responses of the price service. Undefined for the sandbox's prices. */
const prices = vi.hoisted(() => ({ answer: undefined as Observable<number> | undefined }));
vi.mock('@/market/ticker/askTickers', async (load) => {
  // The rest of the module stays real, including `querySymbolTicker`, from which the starting
  // price is read before each test.
  const real = await load<{ queryCurrentPrice: typeof queryCurrentPrice }>();
  // Looks at `prices.answer` on each call, so a replacement made while the confirmation is open
  // applies from the next request on.
  const ask: typeof queryCurrentPrice = (...pair) => prices.answer ?? real.queryCurrentPrice(...pair);
  return { ...real, queryCurrentPrice: ask };
});
vi.mock('@/order/views/confirmOrder', () => ({
  // `defer` holds the event back until the confirmation is subscribed to. If it ran as soon as
  // `confirmOrder` is called, the change could come before the user is asked.
  confirmOrder: ({ rows }: { rows: readonly { title: string; value: string }[] }) =>
    defer(async () => {
      // The texts are recorded before the event runs, so they show the figures from before the
      // change.
      sheet.rowsText = rows.map(({ value }) => value).join(' | ');
      // Without such a row the text is empty, which counts as 0 in the liquidation check of the
      // one-click test and fails it there.
      sheet.liquidation = rows.find(({ title }) => title === 'Est. liquidation')?.value ?? '';
      await sheet.whileOpen();
      return true;
    }),
}));
// Orders aren't sent to the sandbox, as positions would affect the next order.
vi.mock('@/futures/requests', async (original) => ({
  ...(await original<object>()),
  changeFutures: vi.fn(() => of({ id: '1', trigger_id: '2', orders: [] })),
}));

/**
 * The limits leave room for the sizes used below: 100 lies between 5 and 100000 of spending, and
 * 0.01 and 0.02 coins lie between 0.0001 and 10.
 */
const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
const { movePrice } = shareExchangeForTests({ isEnableManualAccount: true });
/**
 * Still 0 while the tables are built, so `at(0.97)` evaluated there would give "0.00". That is why
 * the tables wrap their inputs in functions.
 */
let price = 0;
/** A price relative to the current one. */
const at = (factor: number) => new SafeDecimal(price).times(factor).toFixed(2);
beforeEach(async () => {
  // Undoes `replacePrices` of the previous test, which otherwise stays in force.
  prices.answer = undefined;
  price = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
  // Clears only the recorded calls. The mocked response with its ids remains.
  vi.mocked(changeFutures).mockClear();
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(of({ hm_order_id: '3' }));
});

/**
 * Only builds the event. The price moves when the confirmation runs the returned function.
 */
const move = (factor: number) => async () => {
  await movePrice('BTC', factor);
};
/** Replaces all further responses of the price service. */
const replacePrices = (answer: Observable<number>) => async () => {
  prices.answer = answer;
};
/**
 * Both patterns are matched against toasts in the manual tests and against the error of the
 * outcome in the one-click ones.
 */
const priceMovedText = /^Something changed/;
const noPricesText = /^Current figures could not be loaded/;

/** Orders that were sent, without their exits, which follow. */
const sentOrders = () =>
  vi
    .mocked(changeFutures)
    .mock.calls.filter(([, data]) => !data?.trigger_order_id && !data?.trigger_trigger_id);

/** Events during the confirmation, and the error if the order must not be sent. The parameters are true if it is still sent. */
const events = (whenHigher: boolean, whenLower: boolean, whenUnknown: boolean) =>
  [
    ['the price rises by 5 %', move(1.05), whenHigher ? undefined : priceMovedText],
    ['the price falls by 5 %', move(0.95), whenLower ? undefined : priceMovedText],
    ['the price rises a little', move(1.005), undefined],
    ['the price falls a little', move(0.995), undefined],
    ['the price becomes unknown', replacePrices(of(0)), whenUnknown ? undefined : noPricesText],
  ] as const;

/** The user's input. `stop` is the price of the stop-loss. `level` sets the price to that of the order book. */
type ManualInput = () => Partial<OrderEntry> & { stop?: string; level?: BookLevel };
/**
 * The flags stand for a rise of 5 %, a fall of 5 % and an unknown price. A stop-loss at 0.97 is
 * passed by a fall to 0.95, so that purchase isn't sent, while one at 0.93 is not reached and the
 * purchase goes out. Moves of 0.5 % have no flag, as no order may be rejected for them.
 */
type IsSentWhen = [whenHigher: boolean, whenLower: boolean, whenUnknown: boolean];
// Orders aren't sent if the market price has become much worse for them, or has passed their limit, trigger or stop-loss.
const manualOrders: Record<string, [ManualInput, ...IsSentWhen]> = {
  'a purchase at the market': [() => ({ kind: 'market' }), false, true, false],
  'a short sale at the market': [() => ({ kind: 'market', side: 'SELL' }), true, false, false],
  'a purchase with a stop-loss': [() => ({ kind: 'market', stop: at(0.97) }), false, false, false],
  'a purchase with a distant stop-loss': [() => ({ kind: 'market', stop: at(0.93) }), false, true, false],
  'a limit below the price': [() => ({ kind: 'limit', price: at(0.98) }), true, false, true],
  'a post-only limit below the price': [
    () => ({ kind: 'limit', price: at(0.98), isPostOnly: true }),
    true,
    false,
    true,
  ],
  'a limit at the best price of the order book': [
    () => ({
      kind: 'limit',
      price: at(1),
      level: { tier: { direction: 'counterparty', level: 1 }, isChasing: false },
    }),
    false,
    false,
    true,
  ],
  'a trigger below the price': [() => ({ kind: 'trigger', triggerPrice: at(0.97) }), true, false, false],
  'a trigger above the price': [() => ({ kind: 'trigger', triggerPrice: at(1.03) }), false, true, false],
  'a split order': [() => ({ kind: 'grid', low: at(0.97), high: at(0.998), count: '3' }), true, false, false],
};
/**
 * Each order meets each of the five events, so ten orders give 50 cases. The two names come first
 * because they fill the placeholders of the test title.
 */
const cases = Object.entries(manualOrders).flatMap(([name, [typed, ...sent]]) =>
  events(...sent).map(
    ([event, triggerEvent, rejection]) => [name, event, typed, triggerEvent, rejection] as const,
  ),
);
/**
 * `NEVER` neither emits nor ends, so the submit has to give up by itself. It must report the same
 * error as for a price of 0.
 */
const withoutResponse = [
  'a purchase without a price',
  'the price service hangs',
  () => ({}),
  replacePrices(NEVER),
  noPricesText,
] as const;

test.each([...cases, withoutResponse])(
  'checks the price again after the confirmation: %s, while %s',
  async (_name, _event, typed, triggerEvent, rejection) => {
    // Evaluated here, after `beforeEach` has read the price. `stop` and `level` are taken out
    // because they aren't fields of the entry.
    const { stop: stopLoss, level, ...chosen }: ReturnType<ManualInput> = typed();
    // `chosen` comes last so that it overrides the defaults. `hasExits` has to be on for a
    // stop-loss to count, as exits are ignored otherwise.
    const entry: OrderEntry = {
      ...emptyEntry('market'),
      amount: '100',
      triggerPriceType: 'LASTPRICE',
      hasExits: stopLoss !== undefined,
      ...chosen,
    };
    const toasts = renderHook(useToasts);
    const form = renderHook(() => useSubmit({ symbol, entry, title: 'Buy', change: () => {}, level }));
    // The form needs a price before the event changes it, or there would be nothing to compare
    // with. The pattern requires at least one character, so an empty price keeps waiting.
    await waitFor(() =>
      expect(form.result.current).toMatchObject({
        isReady: true,
        form: { curPrice: expect.stringMatching(/./) },
      }),
    );
    if (stopLoss) act(() => form.result.current.exits.change('sl', { value: stopLoss }));
    sheet.whileOpen = triggerEvent;
    await act(() => form.result.current.submit());
    expect(sentOrders()).toHaveLength(rejection ? 0 : 1);
    // The toast may appear after the submit has ended, hence the wait. The optional "s" also
    // accepts the text for a split order.
    await waitFor(() => expect(toasts.result.current.at(-1)?.text).toMatch(rejection ?? /^Orders? placed/));
  },
);

/** Trades on another device: this order reaches the sandbox. */
const tradeElsewhere = async (side: 'BUY' | 'SELL', amount: string) => {
  const requests = await vi.importActual<{ changeFutures: typeof changeFutures }>('@/futures/requests');
  // Only the next call gets through to the sandbox. Later ones, such as the order of the form, get
  // the mocked response again.
  vi.mocked(changeFutures).mockImplementationOnce(requests.changeFutures);
  const order = { symbol: symbol.symbol, position_side: 'BOTH', type: 'MARKET_QTY' } as const;
  await firstValueFrom(postCustomOrder({ ...order, side, amount }));
  // Otherwise `sentOrders` would count the other device's order as one of the form.
  vi.mocked(changeFutures).mockClear();
};

// Rows: purchase, event, input of the form, size of an open short position, side of the other device's order, and whether the
// purchase is still sent. The purchase, the short position and the other order all have a size of 0.02 coins.
test.each([
  ['that closes a short position', 'closes it', { kind: 'market' }, '0.02', 'BUY', false],
  ['that closes a short position', 'adds to it', { kind: 'market' }, '0.02', 'SELL', true],
  ['that opens a position', 'opens a short one', { kind: 'limit', price: '40000' }, '', 'SELL', false],
  [
    'in parts that close a short position',
    'closes it',
    { kind: 'grid', low: '40000', high: '41000', count: '2', amount: '0.01' },
    '0.02',
    'BUY',
    false,
  ],
  // An order with a trigger price trades later, with the position of that time, so the current one doesn't matter.
  [
    'with a trigger price',
    'closes the short position',
    { kind: 'trigger', triggerPrice: '40000' },
    '0.02',
    'BUY',
    true,
  ],
  // The stop-loss protects what the order opens then.
  [
    'with a trigger price and a stop-loss',
    'closes the short position',
    { kind: 'trigger', triggerPrice: '40000', hasExits: true },
    '0.02',
    'BUY',
    true,
  ],
] as const)(
  'checks the position again after the confirmation: a purchase %s, while another device %s',
  async (_name, _event, chosen, short, side, isSent) => {
    if (short) await tradeElsewhere('SELL', short);
    /** Size of the short position that is still open. It is closed after the test. */
    let left = Number(short);
    // Registered before anything is checked, so the position is closed even if the test fails. A
    // remaining one would change what the next purchase closes or opens.
    onTestFinished(async () => {
      if (left) await tradeElsewhere('BUY', String(left));
    });
    // The amount is in coins. The split order replaces it with 0.01 for each of its two parts,
    // which again makes 0.02.
    const entry: OrderEntry = {
      ...emptyEntry('market'),
      amount: '0.02',
      investSide: 'base',
      triggerPriceType: 'LASTPRICE',
      hasExits: false,
      ...chosen,
    };
    const toasts = renderHook(useToasts);
    const form = renderHook(() => useSubmit({ symbol, entry, title: 'Buy', change: () => {} }));
    await waitFor(() => {
      expect(form.result.current.form.curPrice).toMatch(/./);
      // The form must know the short position before the other device trades. In the row without
      // one, `Number('')` is 0, so nothing may be closing.
      expect(form.result.current.figures?.closing.toNumber()).toBe(Number(short));
    });
    act(() => form.result.current.exits.change('sl', { value: '30000' }));
    sheet.whileOpen = async () => {
      await tradeElsewhere(side, '0.02');
      // Starting from 0.02, a purchase elsewhere leaves 0 and a sale leaves 0.04. Without a short
      // position, the sale leaves 0.02.
      left += side === 'SELL' ? 0.02 : -0.02;
    };
    await act(() => form.result.current.submit());
    expect(sentOrders()).toHaveLength(isSent ? 1 : 0);
    // A changed position is reported with the same text as a moved price.
    await waitFor(() =>
      expect(toasts.result.current.at(-1)?.text).toMatch(isSent ? /^Orders? placed/ : priceMovedText),
    );
  },
);

type OneClickInput = () => Partial<OpeningEntry> & { stop?: string };
/**
 * Only the limit is still sent when the price is unknown. It has a price of its own, and no
 * trigger that must be compared with the market.
 */
const oneClickOrders: Record<string, [OneClickInput, ...IsSentWhen]> = {
  'at the market': [() => ({ mode: 'Market' }), false, true, false],
  'at the market, with a stop-loss': [() => ({ mode: 'Market', stop: at(0.97) }), false, false, false],
  'at the best price': [() => ({ mode: 'OneClick' }), false, true, false],
  'at a trigger below the price': [() => ({ mode: 'Trigger', price: at(0.97) }), true, false, false],
  'at a trigger above the price': [() => ({ mode: 'Trigger', price: at(1.03) }), false, true, false],
  'at a limit': [() => ({ mode: 'Limit', price: at(0.98) }), true, false, true],
};
/**
 * The one-click submit resolves with an outcome even when it is refused, so the error is matched
 * inside it rather than caught.
 */
const rejectedAs = (pattern: RegExp) => ({
  status: 'rejected',
  error: { message: expect.stringMatching(pattern) },
});
const openings = Object.entries(oneClickOrders).flatMap(([name, [chosen, ...sent]]) =>
  events(...sent).map(
    ([event, triggerEvent, rejection]) => [name, event, chosen, triggerEvent, rejection] as const,
  ),
);

test.each(openings)(
  'checks the price of a position %s again, while %s',
  async (_name, _event, chosen, triggerEvent, rejection) => {
    const { stop: stopLoss, ...entry } = chosen();
    const exits: Exits = [noExits[0], { mode: 'sl', by: 'price', value: stopLoss ?? '' }];
    const opening = { symbol, investInfo: { invest: '100' }, leverage: 10 };
    // Loaded before rendering, because this test submits at once, without waiting for the form to
    // become ready as the manual tests do.
    await queries.fetch(leverageTiersOf(symbol.symbol));
    // `latestPrice` keeps the value from before the event, so a rejection can only come from
    // prices that are asked for again.
    const form = renderHook(() =>
      useOpening({
        ...opening,
        displayedPair: symbol,
        entry: { ...emptyOpening('Market'), ...entry },
        exits,
        exitProblem: useExitProblem({ ...opening, triggerPrice: entry.price }, exits),
        source: ownBalance,
        available: '1000',
        slippageOf: () => '0.005',
        latestPrice: price,
        onOpened: () => {},
      }),
    );
    sheet.whileOpen = triggerEvent;
    const outcome = await act(() => form.result.current('BUY', 'Buy'));
    expect(outcome).toMatchObject(rejection ? rejectedAs(rejection) : { status: 'accepted' });
    expect(OneClickAPI.createOrder).toHaveBeenCalledTimes(rejection ? 0 : 1);
    // Only trigger orders are displayed with the direction in which the price has to move.
    const sign = Number(entry.price) > price ? '≥ ' : '≤ ';
    // Without a price, `Number(undefined)` is NaN and the comparison false, so the sign looked for
    // is "≤ ". It must be absent there, as for the limit order.
    expect(sheet.rowsText.includes(sign)).toBe(entry.mode === 'Trigger');
    // With leverage 10, a fall of almost 10 % liquidates the position.
    const entryPrice = Number(entry.price ?? price);
    // The separators are removed because `Number` gives NaN for "54,300.00". An entry at 60000
    // should show about 54300, and two digits allow the ratio to differ by less than 0.005.
    expect(Number(sheet.liquidation.replaceAll(',', '')) / entryPrice).toBeCloseTo(0.905, 2);
  },
);

test.each([
  [0.1, true],
  [0.3, false],
])(
  'copying with a profit share of 0.1 that has become %d meanwhile: sent is %s',
  async (newShare, isSent) => {
    await queries.fetch(leverageTiersOf(symbol.symbol));
    let share = 0.1;
    sheet.whileOpen = async () => {
      share = newShare;
    };
    // `defer` reads `share` on subscription, so a check after the confirmation sees 0.3 where an
    // earlier one saw 0.1.
    const isLeaderShareUnchanged = () =>
      defer(() => {
        // Thrown inside `defer`, this reaches the subscriber as an error of the observable, not
        // the caller of the function.
        if (share !== 0.1) throw new OutdatedError();
        return of(true);
      });
    const form = renderHook(() =>
      useOpening({
        symbol,
        displayedPair: symbol,
        entry: emptyOpening('Market'),
        investInfo: { invest: '100' },
        leverage: 10,
        exits: noExits,
        exitProblem: () => undefined,
        source: ownBalance,
        available: '1000',
        slippageOf: () => '0.005',
        latestPrice: price,
        leader: { id: '7', share, isLeaderShareUnchanged },
        onOpened: () => {},
      }),
    );
    const outcome = await act(() => form.result.current('BUY', 'Copy'));
    expect(outcome).toMatchObject(isSent ? { status: 'accepted' } : { error: new OutdatedError() });
    expect(OneClickAPI.createOrder).toHaveBeenCalledTimes(isSent ? 1 : 0);
  },
);
