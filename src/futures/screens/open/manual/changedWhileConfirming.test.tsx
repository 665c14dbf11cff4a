import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, NEVER, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { useToasts } from '@/component/toast/toasts';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import * as requests from '@/futures/requests';
import {
  type AcceptedChanges,
  confirmAfterForTests,
  noPricesText,
  priceEventsForTests,
  priceMovedText,
  replacePrices,
} from '@/futures/screens/open/priceEventsForTests';
import type { BookLevel } from '@/futures/terms/bookLevel';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { emptyEntry, type OrderEntry } from './orderEntry';
import { useSubmit } from './useSubmit';

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
const { movePrice } = shareExchangeForTests({ isEnableManualAccount: true });
const { changeFutures } = requests;
let price = 0;
/** A price relative to the current one. */
const at = (factor: number) => new SafeDecimal(price).times(factor).toFixed(2);
beforeEach(async () => {
  price = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
  // Orders aren't sent to the sandbox, as positions would affect the next order.
  vi.spyOn(requests, 'changeFutures').mockReturnValue(of({ id: '1', trigger_id: '2', orders: [] }));
});

/** Orders that were sent, without their exits, which follow. */
const sentOrders = () =>
  vi
    .mocked(requests.changeFutures)
    .mock.calls.filter(([, data]) => !data?.trigger_order_id && !data?.trigger_trigger_id);

/** The user's input. `stop` is the price of the stop-loss. `level` sets the price to that of the order book. */
type ManualInput = () => Partial<OrderEntry> & { stop?: string; level?: BookLevel };
// Orders aren't sent if the market price has become much worse for them, or has passed their limit, trigger or stop-loss.
const manualOrders: Record<string, [input: ManualInput, accepted: AcceptedChanges]> = {
  'a purchase at the market': [() => ({ kind: 'market' }), ['lower']],
  'a short sale at the market': [() => ({ kind: 'market', side: 'SELL' }), ['higher']],
  'a purchase with a stop-loss': [() => ({ kind: 'market', stop: at(0.97) }), []],
  'a purchase with a distant stop-loss': [() => ({ kind: 'market', stop: at(0.93) }), ['lower']],
  'a limit below the price': [() => ({ kind: 'limit', price: at(0.98) }), ['higher', 'unknown']],
  'a post-only limit below the price': [
    () => ({ kind: 'limit', price: at(0.98), isPostOnly: true }),
    ['higher', 'unknown'],
  ],
  'a limit at the best price of the order book': [
    () => ({
      kind: 'limit',
      price: at(1),
      level: { tier: { direction: 'counterparty', level: 1 }, isChasing: false },
    }),
    ['unknown'],
  ],
  'a trigger below the price': [() => ({ kind: 'trigger', triggerPrice: at(0.97) }), ['higher']],
  'a trigger above the price': [() => ({ kind: 'trigger', triggerPrice: at(1.03) }), ['lower']],
  'a split order': [() => ({ kind: 'grid', low: at(0.97), high: at(0.998), count: '3' }), ['higher']],
};
const cases = Object.entries(manualOrders).flatMap(([name, [typed, accepted]]) =>
  priceEventsForTests(movePrice, accepted).map(
    ([event, triggerEvent, rejection]) => [name, event, typed, triggerEvent, rejection] as const,
  ),
);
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
    const { stop: stopLoss, level, ...chosen }: ReturnType<ManualInput> = typed();
    const entry: OrderEntry = {
      ...emptyEntry('market'),
      amount: '100',
      triggerPriceType: 'LASTPRICE',
      hasExits: stopLoss !== undefined,
      ...chosen,
    };
    const toasts = renderHook(useToasts);
    const form = renderHook(() => useSubmit({ symbol, entry, title: 'Buy', change: () => {}, level }));
    await waitFor(() =>
      expect(form.result.current).toMatchObject({
        isReady: true,
        form: { curPrice: expect.stringMatching(/./) },
      }),
    );
    if (stopLoss) act(() => form.result.current.exits.change('sl', { value: stopLoss }));
    confirmAfterForTests(triggerEvent);
    await act(() => form.result.current.submit());
    expect(sentOrders()).toHaveLength(rejection ? 0 : 1);
    await waitFor(() => expect(toasts.result.current.at(-1)?.text).toMatch(rejection ?? /^Orders? placed/));
  },
);

/** Trades on another device: this order reaches the sandbox. */
const tradeElsewhere = async (side: 'BUY' | 'SELL', amount: string) => {
  vi.mocked(requests.changeFutures).mockImplementationOnce(changeFutures);
  const order = { symbol: symbol.symbol, position_side: 'BOTH', type: 'MARKET_QTY' } as const;
  await firstValueFrom(postCustomOrder({ ...order, side, amount }));
  vi.mocked(requests.changeFutures).mockClear();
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
    onTestFinished(async () => {
      if (left) await tradeElsewhere('BUY', String(left));
    });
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
      expect(form.result.current.figures?.closing.toNumber()).toBe(Number(short));
    });
    act(() => form.result.current.exits.change('sl', { value: '30000' }));
    confirmAfterForTests(async () => {
      await tradeElsewhere(side, '0.02');
      left += side === 'SELL' ? 0.02 : -0.02;
    });
    await act(() => form.result.current.submit());
    expect(sentOrders()).toHaveLength(isSent ? 1 : 0);
    await waitFor(() =>
      expect(toasts.result.current.at(-1)?.text).toMatch(isSent ? /^Orders? placed/ : priceMovedText),
    );
  },
);
