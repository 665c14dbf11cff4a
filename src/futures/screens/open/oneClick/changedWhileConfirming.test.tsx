/*
 * Submits positions through the `useOpening` hook and changes the market price, or the profit
 * share of a copied trader, while the confirmation is open. The order may only be sent if the
 * position is still acceptable afterwards. `createOrder` is mocked, so its number of calls shows
 * whether an order was sent. The first test also reads the rows of the confirmation, and the
 * second covers copying.
 */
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
  confirmAfterForTests,
  type OrderCases,
  withPriceEventsForTests,
} from '@/futures/screens/open/priceEventsForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { queries } from '@/network/query/queries';
import { emptyEntry, type OpeningEntry } from './openingEntry';
import { useExitProblem } from './useExitProblem';
import { useOpening } from './useOpening';

/**
 * The tests invest 100 with leverage 10. Both 100 and the resulting 1,000 lie between the spending
 * limits of 5 and 100,000, so these limits don't get in the way of the price checks.
 */
const symbol = pairForTests('BTC.PERP/USDT', {
  amount: 6,
  precision: 2,
  precisionCost: 2,
  limit: { spending: { min: '5', max: '100000' }, amount: { min: '0.0001', max: '10' } },
});
const { movePrice } = shareExchangeForTests({ isEnableManualAccount: true });
/**
 * Set before each test. It is still 0 when the table of orders below is built.
 */
let price = 0;
/** A price relative to the current one. */
const at = (factor: number) => new SafeDecimal(price).times(factor).toFixed(2);
// The simulated events can move the shared price, so each test reads it again. The prices of its
// orders and `latestPrice` then start from the same market price.
beforeEach(async () => {
  price = await firstValueFrom(querySymbolTicker(symbol.base, symbol.quote));
  vi.spyOn(OneClickAPI, 'createOrder').mockReturnValue(of({ hm_order_id: '3' }));
});

/**
 * Inputs are functions so that `at` runs inside the test, once `price` is known. Calling it in the
 * table itself would give prices of 0.
 */
type OneClickInput = () => Partial<OpeningEntry> & { stopLoss?: string };
// Positions aren't opened if the market price has become much worse, or has passed their limit, trigger or stop-loss.
const oneClickOrders: OrderCases<OneClickInput> = {
  'at the market': { input: () => ({ mode: 'Market' }), sentIfPriceIs: ['lower'] },
  // A lower price has passed the stop-loss.
  'at the market, with a stop-loss': {
    // At a price of 50,000, this stop-loss is 48,500.00.
    input: () => ({ mode: 'Market', stopLoss: at(0.97) }),
    sentIfPriceIs: [],
  },
  'at the best price': { input: () => ({ mode: 'OneClick' }), sentIfPriceIs: ['lower'] },
  'at a trigger below the price': {
    // At 50,000, this trigger is 48,500 and waits for a fall. A price below it would turn that
    // into waiting for a rise, which `checkOpening` rejects as outdated.
    input: () => ({ mode: 'Trigger', price: at(0.97) }),
    sentIfPriceIs: ['higher'],
  },
  'at a trigger above the price': {
    input: () => ({ mode: 'Trigger', price: at(1.03) }),
    sentIfPriceIs: ['lower'],
  },
  'at a limit': {
    // 'unknown' is only accepted here, because `checkOpening` doesn't require a live price for
    // limit orders and falls back to `latestPrice`.
    input: () => ({ mode: 'Limit', price: at(0.98) }),
    sentIfPriceIs: ['higher', 'unknown'],
  },
};
const rejectedAs = (pattern: RegExp) => ({
  status: 'rejected',
  error: { message: expect.stringMatching(pattern) },
});

test.each(withPriceEventsForTests(movePrice, oneClickOrders))(
  'checks the price of a position %s again, while %s',
  async (_order, _event, { input, simulateEvent, expectedError }) => {
    // `stopLoss` isn't a field of the entry, so it is separated before the rest is spread into the
    // form.
    const { stopLoss, ...entry } = input();
    const exits: Exits = [noExits[0], { mode: 'sl', by: 'price', value: stopLoss ?? '' }];
    const opening = { symbol, investInfo: { invest: '100' }, leverage: 10 };
    // The form is submitted right after it is rendered, without waiting, so the leverage tiers are
    // fetched beforehand.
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
        // A share of the price: 0.005 is 0.5 %. `positionOf` adds it to the order only in the
        // 'OneClick' mode.
        slippageOf: () => '0.005',
        latestPrice: price,
        onOpened: () => {},
      }),
    );
    // Has to be in place before the form is submitted, since the event takes place during the
    // confirmation.
    const confirmation = confirmAfterForTests(simulateEvent);
    const outcome = await act(() => form.result.current('BUY', 'Buy'));
    expect(outcome).toMatchObject(expectedError ? rejectedAs(expectedError) : { status: 'accepted' });
    expect(OneClickAPI.createOrder).toHaveBeenCalledTimes(expectedError ? 0 : 1);
    const rows = confirmation.mock.lastCall?.[0].rows ?? [];
    // Only trigger orders are displayed with the direction in which the price has to move.
    const sign = Number(entry.price) > price ? '≥ ' : '≤ ';
    // Without an entered price, the comparison with NaN is false and the sign is "≤ ". No row may
    // contain it then, because only trigger orders show a direction.
    expect(rows.some(({ value }) => value.includes(sign))).toBe(entry.mode === 'Trigger');
    // With leverage 10, a fall of almost 10 % liquidates the position.
    const entryPrice = Number(entry.price ?? price);
    const liquidation = rows.find(({ title }) => title === 'Est. liquidation')?.value ?? '';
    // Removes the thousands separators before dividing. At an entry price of 50,000, a liquidation
    // at 45,250 gives 0.905. Two digits allow a difference of less than 0.005.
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
    // The share changes after the form was rendered with 0.1, but before the user's confirmation
    // is returned.
    confirmAfterForTests(async () => {
      share = newShare;
    });
    // `defer` compares the share at the time of subscription, so the check sees a change made
    // during the confirmation. Its exception becomes an error of the observable.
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
        // There are no exits here, so they can't be the reason for a rejection.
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
    // Checks the calls as well as the outcome: with a share of 0.3, the order must not have been
    // sent before the error.
    expect(OneClickAPI.createOrder).toHaveBeenCalledTimes(isSent ? 1 : 0);
  },
);
