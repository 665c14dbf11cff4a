import { act, renderHook, waitFor } from '@testing-library/react';
import { firstValueFrom, NEVER, of } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { useToasts } from '@/component/toast/toasts';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import * as requests from '@/futures/requests';
import {
  confirmAfterForTests,
  noPricesText,
  type OrderCases,
  priceMovedText,
  replacePrices,
  withPriceEventsForTests,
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

/** `stopLoss` is the price of the stop-loss. `level` sets the order's price to that of the order book. */
type ManualInput = () => Partial<OrderEntry> & { stopLoss?: string; level?: BookLevel };
// Orders aren't sent if the market price has become much worse for them, or has passed their limit, trigger or stop-loss.
const manualOrders: OrderCases<ManualInput> = {
  'a purchase at the market': { input: () => ({ kind: 'market' }), sentIfPriceIs: ['lower'] },
  'a short sale at the market': {
    input: () => ({ kind: 'market', side: 'SELL' }),
    sentIfPriceIs: ['higher'],
  },
  // A lower price has passed the stop-loss.
  'a purchase with a stop-loss': {
    input: () => ({ kind: 'market', stopLoss: at(0.97) }),
    sentIfPriceIs: [],
  },
  'a purchase with a distant stop-loss': {
    input: () => ({ kind: 'market', stopLoss: at(0.93) }),
    sentIfPriceIs: ['lower'],
  },
  'a limit below the price': {
    input: () => ({ kind: 'limit', price: at(0.98) }),
    sentIfPriceIs: ['higher', 'unknown'],
  },
  'a post-only limit below the price': {
    input: () => ({ kind: 'limit', price: at(0.98), isPostOnly: true }),
    sentIfPriceIs: ['higher', 'unknown'],
  },
  'a limit at the best price of the order book': {
    input: () => ({
      kind: 'limit',
      price: at(1),
      level: { tier: { direction: 'counterparty', level: 1 }, isChasing: false },
    }),
    sentIfPriceIs: ['unknown'],
  },
  'a trigger below the price': {
    input: () => ({ kind: 'trigger', triggerPrice: at(0.97) }),
    sentIfPriceIs: ['higher'],
  },
  'a trigger above the price': {
    input: () => ({ kind: 'trigger', triggerPrice: at(1.03) }),
    sentIfPriceIs: ['lower'],
  },
  'a split order': {
    input: () => ({ kind: 'grid', low: at(0.97), high: at(0.998), count: '3' }),
    sentIfPriceIs: ['higher'],
  },
};
const withoutResponse = [
  'a purchase without a price',
  'the price service hangs',
  {
    input: (): ReturnType<ManualInput> => ({}),
    simulateEvent: replacePrices(NEVER),
    expectedError: noPricesText,
  },
] as const;

test.each([...withPriceEventsForTests(movePrice, manualOrders), withoutResponse])(
  'checks the price again after the confirmation: %s, while %s',
  async (_order, _event, { input, simulateEvent, expectedError }) => {
    const { stopLoss, level, ...fields } = input();
    const entry: OrderEntry = {
      ...emptyEntry('market'),
      amount: '100',
      triggerPriceType: 'LASTPRICE',
      hasExits: stopLoss !== undefined,
      ...fields,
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
    confirmAfterForTests(simulateEvent);
    await act(() => form.result.current.submit());
    expect(sentOrders()).toHaveLength(expectedError ? 0 : 1);
    await waitFor(() =>
      expect(toasts.result.current.at(-1)?.text).toMatch(expectedError ?? /^Orders? placed/),
    );
  },
);

/** Trades on another device: this order reaches the sandbox. */
const tradeElsewhere = async (side: 'BUY' | 'SELL', amount: string) => {
  vi.mocked(requests.changeFutures).mockImplementationOnce(changeFutures);
  const order = { symbol: symbol.symbol, position_side: 'BOTH', type: 'MARKET_QTY' } as const;
  await firstValueFrom(postCustomOrder({ ...order, side, amount }));
  vi.mocked(requests.changeFutures).mockClear();
};

interface PositionCase {
  fields: Partial<OrderEntry>;
  /** The purchase would close this position, which is open before. */
  hasShort: boolean;
  /** Side of the order that another device places during the confirmation. */
  otherSide: 'BUY' | 'SELL';
  /** The purchase is still sent. */
  isSent: boolean;
}

/** Size of the purchase, the short position and the other device's order, in coins. */
const size = '0.02';
test.each<[purchase: string, event: string, PositionCase]>([
  [
    'that closes a short position',
    'closes it',
    { fields: { kind: 'market' }, hasShort: true, otherSide: 'BUY', isSent: false },
  ],
  [
    'that closes a short position',
    'adds to it',
    { fields: { kind: 'market' }, hasShort: true, otherSide: 'SELL', isSent: true },
  ],
  [
    'that opens a position',
    'opens a short one',
    { fields: { kind: 'limit', price: '40000' }, hasShort: false, otherSide: 'SELL', isSent: false },
  ],
  [
    'in parts that close a short position',
    'closes it',
    {
      fields: { kind: 'grid', low: '40000', high: '41000', count: '2', amount: '0.01' },
      hasShort: true,
      otherSide: 'BUY',
      isSent: false,
    },
  ],
  // An order with a trigger price trades later, with the position of that time, so the current one doesn't matter.
  [
    'with a trigger price',
    'closes the short position',
    {
      fields: { kind: 'trigger', triggerPrice: '40000' },
      hasShort: true,
      otherSide: 'BUY',
      isSent: true,
    },
  ],
  // The stop-loss protects what the order opens then.
  [
    'with a trigger price and a stop-loss',
    'closes the short position',
    {
      fields: { kind: 'trigger', triggerPrice: '40000', hasExits: true },
      hasShort: true,
      otherSide: 'BUY',
      isSent: true,
    },
  ],
])(
  'checks the position again after the confirmation: a purchase %s, while another device %s',
  async (_purchase, _event, { fields, hasShort, otherSide, isSent }) => {
    if (hasShort) await tradeElsewhere('SELL', size);
    /** Size of the short position that is still open. It is closed after the test. */
    let left = hasShort ? Number(size) : 0;
    onTestFinished(async () => {
      if (left) await tradeElsewhere('BUY', String(left));
    });
    const entry: OrderEntry = {
      ...emptyEntry('market'),
      amount: size,
      investSide: 'base',
      triggerPriceType: 'LASTPRICE',
      hasExits: false,
      ...fields,
    };
    const toasts = renderHook(useToasts);
    const form = renderHook(() => useSubmit({ symbol, entry, title: 'Buy', change: () => {} }));
    await waitFor(() => {
      expect(form.result.current.form.curPrice).toMatch(/./);
      expect(form.result.current.figures?.closing.toNumber()).toBe(left);
    });
    act(() => form.result.current.exits.change('sl', { value: '30000' }));
    confirmAfterForTests(async () => {
      await tradeElsewhere(otherSide, size);
      left += otherSide === 'SELL' ? Number(size) : -Number(size);
    });
    await act(() => form.result.current.submit());
    expect(sentOrders()).toHaveLength(isSent ? 1 : 0);
    await waitFor(() =>
      expect(toasts.result.current.at(-1)?.text).toMatch(isSent ? /^Orders? placed/ : priceMovedText),
    );
  },
);
