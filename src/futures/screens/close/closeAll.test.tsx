/*
 * Tests closing all positions at once. The first two tests run `closeAllManual` with its real
 * confirmation, rendered by `OverlayHost`, and then load the account to see what is left. The last
 * two call `closeAll` directly with made-up positions and dialogs that are accepted at once, to
 * check which requests and messages follow when positions change in the meantime.
 */
import { act, render, renderHook, screen } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as alerts from '@/component/alert/AlertOb';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as toasts from '@/component/toast/toast';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { customAssets } from '@/futures/account/futuresAccount';
import { refetchAccount } from '@/futures/account/livePosition';
import { useApplyVirtualCoin } from '@/futures/trialFund/useApplyVirtualCoin';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { VIRTUAL_CURRENCY } from '@/market/pair/virtualCurrency';
import * as slippage from '@/order/submit/checkSlippage';
import { type CustomOrderSide } from '@/order/terms';
import { closeAll } from './closeAll';
import { closeAllManual } from './closeAllManual';
import { placeOrder, startFuturesForEachTest, symbol } from './futuresOrdersForTests';

const getSandbox = startFuturesForEachTest();

test('closes all listed positions, including those in the demo currency, and no others', async () => {
  SymbolDataProvider.init();
  const demoPair = `BTC.PERP/${VIRTUAL_CURRENCY}`;
  // A hook needs a component to run in, which `renderHook` provides. The demo funds are awaited
  // because the first order below is in the demo currency.
  await renderHook(() => useApplyVirtualCoin()).result.current.applyVirtualCoin();
  for (const pair of [demoPair, 'BTC.PERP/USDT', 'ETH.PERP/USDT'])
    await placeOrder({ symbol: pair, type: 'MARKET_QTY', amount: '0.01' });
  // Loads the three new positions into `customAssets`, which is read next.
  await refetchAccount();
  // Unlike `positions`, `positionIdMap` includes positions in the demo currency.
  const positions = Object.values(customAssets.read()?.positionIdMap ?? {}).flatMap(
    (position) => position ?? [],
  );
  // Leaves out ETH, the position that must survive.
  const bitcoinPositions = positions.filter(({ symbol: pair }) => pair.startsWith('BTC'));
  expect(bitcoinPositions).toHaveLength(2);
  render(<OverlayHost />);
  let closing: Promise<unknown> | undefined;
  // The promise is kept and not awaited here: it settles only after the click below, so awaiting
  // it now would block the test. `void` keeps `act` from receiving a return value.
  act(() => void (closing = closeAllManual(bitcoinPositions)));
  await screen.findByText(/BTC\/VUSD, BTC\/USDT/);
  await userEvent.click(await screen.findByRole('button', { name: 'Close all' }));
  // Waits until the positions are closed and the account is loaded again. `act` covers the updates
  // of the interface that this causes.
  await act(() => closing);
  expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject([
    { symbol: 'ETH.PERP/USDT' },
  ]);
});

test.each([
  // The user expects an own order to be filled, so the whole position is closed.
  { cause: 'an open order of the user', isOwnOrder: true, left: [] },
  // The user doesn't know the new size yet, so nothing is closed.
  { cause: 'an order of another device', isOwnOrder: false, left: [{ qty: '0.02' }] },
])(
  'if a position has grown by $cause before the confirmation, closing all leaves $left',
  async ({ isOwnOrder, left }) => {
    const order = { symbol: symbol.symbol, type: 'MARKET_QTY', amount: '0.01' } as const;
    await placeOrder(order);
    await refetchAccount();
    // One percent below the entry price, so the order stays open at first. With an entry at 60000,
    // the limit is 59400, and a fall by 3% to about 58200 fills it.
    const limit = String(Math.round(Number(customAssets.read()?.positions[0]?.avgPrice) * 0.99));
    // Must be placed before `closeAllManual` is called, which looks for the user's open orders at
    // once and not after the confirmation.
    if (isOwnOrder) await placeOrder({ type: 'LIMIT', price: limit, amount: '0.01' });
    render(<OverlayHost />);
    let closing: Promise<unknown> | undefined;
    act(() => void (closing = closeAllManual(customAssets.read()?.positions ?? [])));
    const confirmButton = await screen.findByRole('button', { name: 'Close all' });
    // The price falls below the limit of the user's order, or another device places an order.
    await (isOwnOrder ? getSandbox().movePrice('BTC', 0.97) : placeOrder(order));
    // The position now has 0.02 instead of the displayed 0.01. `closeAll` accepts this only if it
    // has found an open order of the user that increases the position.
    await userEvent.click(confirmButton);
    await act(() => closing);
    expect(await fetchFuturesListForTests('/account', 'positions')).toMatchObject(left);
  },
);

// What happened to the position, the order that would close the rest of it, and the expected number of requests.
test.each([
  ['reversed', [{ side: 'BUY', quantity: '0.01' }], 0],
  ['closed', [], 0],
  ['reduced', [{ side: 'SELL', quantity: '0.005' }], 1],
] as const)(
  'after the only position was %s meanwhile, closing all sends a request only for what is left of it',
  async (_, current, requests) => {
    vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
    vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
    const close = vi.fn(async () => ({ successPositions: [], errorPositions: [], openPositions: [] }));
    await closeAll<{ side: CustomOrderSide; quantity: string }>({
      lockKey: 'all',
      positions: [{ side: 'SELL', quantity: '0.01' }],
      // The same id for all, so that the position in `current` counts as the displayed one even if
      // its side or size differs.
      idOf: () => '1',
      pairOf: () => symbol.symbol,
      orderOf: (position) => ({ symbol: symbol.symbol, ...position }),
      totals: null,
      // The reversed position fails the comparison of sides, and the empty list leaves nothing to
      // close. The reduced one passes, as 0.005 is not more than the displayed 0.01.
      readOpen: async () => current,
      close,
    });
    expect(close).toHaveBeenCalledTimes(requests);
  },
);

// The positions that are still open after both orders were rejected.
test.each([
  [['ETH/USDT'], 'Not closed: ETH/USDT'],
  [[], 'These positions are closed already.'],
])('does not report a position as open that a stop order has closed first: %j', async (left, text) => {
  vi.spyOn(alerts, 'AlertOb').mockReturnValue(of(true));
  vi.spyOn(slippage, 'checkSlippageWithWarning').mockReturnValue(of(true));
  const showToast = vi.spyOn(toasts, 'toast');
  // Read by `readOpen` and changed by `close`: both positions are open when they are checked, but
  // only those in `left` after the orders were rejected.
  let open = ['BTC/USDT', 'ETH/USDT'];
  await closeAll<string>({
    lockKey: 'all',
    positions: open,
    idOf: (pair) => pair,
    pairOf: (pair) => pair,
    orderOf: () => ({ symbol: symbol.symbol, side: 'SELL', quantity: '0.01' }),
    totals: null,
    readOpen: async () => open,
    // Rejects every order. `closeAll` then calls `readOpen` again and names only the rejected
    // positions that are still in the list.
    close: async (errorPositions) => {
      open = left;
      return { successPositions: [], errorPositions: [...errorPositions], openPositions: [] };
    },
  });
  // Comparing the whole list of calls also ensures that there is just one message.
  expect(showToast.mock.calls.map(([message]) => message)).toEqual([text]);
});
