import { act, renderHook } from '@testing-library/react';
import { defer, firstValueFrom, of } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { OutdatedError } from '@/change/checks';
import { type Exits, noExits } from '@/futures/exits/exit';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { ownBalance } from '@/futures/open/investmentSource';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import {
  type AcceptedChanges,
  confirmAfterForTests,
  priceEventsForTests,
} from '@/futures/screens/open/priceEventsForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { emptyEntry, type OpeningEntry } from './openingEntry';
import { useExitProblem } from './useExitProblem';
import { useOpening } from './useOpening';

const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
const { movePrice } = shareExchangeForTests({ isEnableManualAccount: true });
let price = 0;
/** A price relative to the current one. */
const at = (factor: number) => new SafeDecimal(price).times(factor).toFixed(2);
beforeEach(async () => {
  price = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(of({ hm_order_id: '3' }));
});

type OneClickInput = () => Partial<OpeningEntry> & { stop?: string };
/** Input, and the changes of the price after which the position is still opened. */
const oneClickOrders: Record<string, [input: OneClickInput, accepted: AcceptedChanges]> = {
  'at the market': [() => ({ mode: 'Market' }), ['lower']],
  'at the market, with a stop-loss': [() => ({ mode: 'Market', stop: at(0.97) }), []],
  'at the best price': [() => ({ mode: 'OneClick' }), ['lower']],
  'at a trigger below the price': [() => ({ mode: 'Trigger', price: at(0.97) }), ['higher']],
  'at a trigger above the price': [() => ({ mode: 'Trigger', price: at(1.03) }), ['lower']],
  'at a limit': [() => ({ mode: 'Limit', price: at(0.98) }), ['higher', 'unknown']],
};
const rejectedAs = (pattern: RegExp) => ({
  status: 'rejected',
  error: { message: expect.stringMatching(pattern) },
});
const openings = Object.entries(oneClickOrders).flatMap(([name, [chosen, accepted]]) =>
  priceEventsForTests(movePrice, accepted).map(
    ([event, triggerEvent, rejection]) => [name, event, chosen, triggerEvent, rejection] as const,
  ),
);

test.each(openings)(
  'checks the price of a position %s again, while %s',
  async (_name, _event, chosen, triggerEvent, rejection) => {
    const { stop: stopLoss, ...entry } = chosen();
    const exits: Exits = [noExits[0], { mode: 'sl', by: 'price', value: stopLoss ?? '' }];
    const opening = { symbol, investInfo: { invest: '100' }, leverage: 10 };
    await queries.fetch(leverageTiersOf(symbol.symbol));
    const form = renderHook(() =>
      useOpening({
        ...opening,
        displayedPair: symbol,
        entry: { ...emptyEntry('Market'), ...entry },
        exits,
        exitProblem: useExitProblem({ ...opening, triggerPrice: entry.price }, exits),
        source: ownBalance,
        available: '1000',
        slippageOf: () => '0.005',
        latestPrice: price,
        onOpened: () => {},
      }),
    );
    const confirmation = confirmAfterForTests(triggerEvent);
    const outcome = await act(() => form.result.current('BUY', 'Buy'));
    expect(outcome).toMatchObject(rejection ? rejectedAs(rejection) : { status: 'accepted' });
    expect(OneClickAPI.createOrder).toHaveBeenCalledTimes(rejection ? 0 : 1);
    const rows = confirmation.mock.lastCall?.[0].rows ?? [];
    // Only trigger orders are displayed with the direction in which the price has to move.
    const sign = Number(entry.price) > price ? '≥ ' : '≤ ';
    expect(rows.some(({ value }) => value.includes(sign))).toBe(entry.mode === 'Trigger');
    // With leverage 10, a fall of almost 10 % liquidates the position.
    const entryPrice = Number(entry.price ?? price);
    const liquidation = rows.find(({ title }) => title === 'Est. liquidation')?.value ?? '';
    expect(Number(liquidation.replaceAll(',', '')) / entryPrice).toBeCloseTo(0.905, 2);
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
    confirmAfterForTests(async () => {
      share = newShare;
    });
    const isLeaderShareUnchanged = () =>
      defer(() => {
        if (share !== 0.1) throw new OutdatedError();
        return of(true);
      });
    const form = renderHook(() =>
      useOpening({
        symbol,
        displayedPair: symbol,
        entry: emptyEntry('Market'),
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
