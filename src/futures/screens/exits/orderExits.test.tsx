/*
 * Runs the exit sheets of manual futures positions and of open orders against one simulated
 * exchange that the tests share. A test creates its order or position with the request functions,
 * opens the sheet by a plain function call, and works on it as a user would. Results are mostly
 * read back from the exchange with queryPendingTriggers, so a sheet that only looks right isn't
 * enough. Requests go on after a click has returned, which is why these checks are repeated in
 * waitFor.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, onTestFinished, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { setSymbolMarginType } from '@/futures/account/symbolSettings';
import { setManualExits } from '@/futures/exits/setManualExits';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { getActiveOrders } from '@/futures/orders/customOrders';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { queryFutures } from '@/futures/requests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { hasNoUnknownValues } from '@/order/terms';
import { openExitSheet, openOrderExitSheet } from './openExits';

/**
 * The tests pass movePrice a factor and not a price: 0.97 lowers the price by 3 %.
 */
const { movePrice, simulate } = shareExchangeForTests();
// Sheets are opened by function calls and not by a component of the test, so they are discarded
// explicitly. act is needed because this changes what is rendered.
afterEach(() => act(discardSheets));

// The purchase of 0.03 meets a short position of 0.01. With one net position per symbol, 0.01 of
// it closes the short, and only the other 0.02 opens a long position that a stop-loss can protect.
test('sets the stop-loss of an open order for all that it will open', async () => {
  const order = { symbol: 'BTC.PERP/USDT', position_side: 'BOTH' };
  await firstValueFrom(postCustomOrder({ ...order, side: 'SELL', type: 'MARKET_QTY', amount: '0.01' }));
  const purchase = { ...order, side: 'BUY', type: 'LIMIT', price: '50000', amount: '0.03' };
  await firstValueFrom(postCustomOrder(purchase));
  // The market sale is filled at once and doesn't wait, so the first active order is the limit
  // purchase.
  const [waiting] = (await firstValueFrom(getActiveOrders())).rows;
  if (!waiting || !hasNoUnknownValues(waiting)) throw new Error('There is no order');
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => openOrderExitSheet(waiting));
  // The first field is the take-profit.
  const [, stop] = await screen.findAllByRole('textbox', { name: 'Close at' });
  if (!stop) throw new Error('There is no field');
  // The order hasn't filled, so there is no average price.
  expect(screen.getByText('Opens at').parentElement?.textContent).toContain('50,000');
  // A purchase at 50,000 opens a long position, so its stop-loss has to lie below that price.
  // 40,000 is 20 % below it.
  await userEvent.type(stop, '40000');
  const set = screen.getByRole('button', { name: 'Set' });
  // The button is enabled with a delay after the input. A click on a disabled button does nothing,
  // and the test would then fail much later, with a misleading message.
  await waitFor(() => expect(set).toHaveProperty('disabled', false));
  await userEvent.click(set);
  // Matching an array also compares its length: there must be exactly one trigger, so the empty
  // take-profit field has sent nothing.
  await waitFor(async () =>
    expect(await firstValueFrom(queryPendingTriggers())).toMatchObject([{ type: 'CLOSE' }]),
  );
});

test('sets no exits if the price reaches one while the user confirms a stop-loss near liquidation', async () => {
  const symbol = 'ETH.PERP/USDT';
  // With isolated margin, the liquidation price depends on the margin of this position. With cross
  // margin, the rest of the balance would move it away, and the warning might not appear.
  await setSymbolMarginType({ symbol, mode: 'ISOLATED' }, () => {});
  const order = { symbol, side: 'BUY', type: 'MARKET', spending: '500', position_side: 'BOTH' };
  await firstValueFrom(postCustomOrder(order));
  const { positions } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  const position = positions.find((one) => one.symbol === symbol);
  if (!position) throw new Error('There is no position');
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  const toasts = renderHook(useToasts);
  act(() => openExitSheet(position));
  const [takeProfit, stopLoss] = await screen.findAllByRole('textbox', { name: 'Close at' });
  if (!takeProfit || !stopLoss) throw new Error('There is no field');
  // With a leverage of 10, the position is liquidated about 9.5 % below its price.
  await userEvent.type(takeProfit, (Number(position.avgPrice) * 1.02).toFixed(1));
  // Slightly above the liquidation price, so that the sheet asks before it sends. At an average
  // price of 2,000, the stop-loss is 1,816, the liquidation about 1,810, and the take-profit
  // 2,040.
  await userEvent.type(stopLoss, (Number(position.avgPrice) * 0.908).toFixed(1));
  const set = screen.getByRole('button', { name: 'Set' });
  await waitFor(() => expect(set).toHaveProperty('disabled', false));
  await userEvent.click(set);
  const confirm = await screen.findByRole('button', { name: 'Set it anyway' });
  // The price has to move while the question is open: the exits were valid when Set was pressed,
  // but 1.03 is beyond the take-profit at 1.02 by the time they are confirmed.
  await movePrice('ETH', 1.03);
  await userEvent.click(confirm);
  await waitFor(() => expect(JSON.stringify(toasts.result.current)).toContain('Something changed'));
  // The stop-loss would still be valid at the new price, but it isn't set alone: either both exits
  // are set or none.
  expect(await firstValueFrom(queryPendingTriggers(symbol))).toEqual([]);
});

test('a half-filled order still opens at its limit, and removing its stop-loss removes both parts of it', async () => {
  const symbol = 'BTC.PERP/USDT';
  const price = await firstValueFrom(querySymbolTicker('BTC.PERP', 'USDT'));
  // Large enough to be filled in two parts. The clock stands still, so that the second one doesn't follow.
  await simulate('clock', { isFrozen: true });
  // Registered right after the clock is stopped, so that it runs even if the test fails. Otherwise
  // the clock of the shared exchange would stand still for the following tests, too.
  onTestFinished(async () => void (await simulate('clock', { isFrozen: false })));
  const purchase = { symbol, side: 'BUY', position_side: 'BOTH', type: 'LIMIT', amount: '0.4' };
  // Below the market, so the order waits at first. At a price of 100,000 the limit is 98,000, and
  // the later fall to 97,000 passes it.
  const limit = (price * 0.98).toFixed(1);
  const { id: orderId } = await firstValueFrom(postCustomOrder({ ...purchase, price: limit }));
  const stop = { mode: 'sl', by: 'price', value: '45000' } as const;
  // The `orderId` ties the stop-loss to the order. It has to be set before the fall, while nothing
  // is filled yet, so that the fill is what splits it.
  await setManualExits({ symbol, positionSide: 'LONG', orderId }, [stop], () => {});
  /** After a partial fill, one part protects the position, and the other one waits for the rest of the order. */
  const readStopParts = async () =>
    (await firstValueFrom(queryPendingTriggers(symbol))).filter((exit) => exit.trigger_order_id === orderId);
  await movePrice('BTC', 0.97);
  expect(await readStopParts()).toHaveLength(2);
  const { positionMap } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  const [position] = positionMap[symbol] ?? [];
  if (!position) throw new Error('There is no position');
  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  // The market has passed the limit, but the rest of the order still opens at it.
  const order = (await firstValueFrom(getActiveOrders())).rows.find(({ id }) => id === orderId);
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  act(() => openOrderExitSheet(order));
  const opensAt = await screen.findByText('Opens at');
  // Removing the first comma is enough for prices below a million: "98,000.0" becomes "98000.0",
  // as `limit` is written.
  await waitFor(() => expect(opensAt.parentElement?.textContent?.replace(',', '')).toContain(limit));
  // Closes the sheet of the order, so that the following queries find only buttons of the
  // position's sheet.
  act(discardSheets);

  act(() => openExitSheet(position));
  await userEvent.click(await screen.findByRole('button', { name: /^Cancel order,/ }));
  // A name given as a string has to match completely, so this finds the confirming button and not
  // the one of the exit, whose name goes on after a comma.
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel order' }));
  // An empty list proves that both parts are gone. If only the part of the position were
  // cancelled, the one that waits for the rest of the order would remain.
  await waitFor(async () => expect(await readStopParts()).toEqual([]));
});

test('lists all stop-losses of an open order', async () => {
  const symbol = 'BTC.PERP/USDT';
  const purchase = {
    symbol,
    side: 'BUY',
    position_side: 'BOTH',
    type: 'LIMIT',
    price: '50000',
    amount: '0.03',
  };
  const { id: orderId } = await firstValueFrom(postCustomOrder(purchase));
  // Set one after the other in separate calls. The second stop-loss must be added to the first and
  // not replace it.
  for (const value of ['40000', '39000'])
    await setManualExits(
      { symbol, positionSide: 'LONG', orderId },
      [{ mode: 'sl', by: 'price', value }],
      () => {},
    );
  const order = (await firstValueFrom(getActiveOrders())).rows.find(({ id }) => id === orderId);
  if (!order || !hasNoUnknownValues(order)) throw new Error('There is no order');
  render(<SheetsForTests />);
  act(() => openOrderExitSheet(order));
  // The pattern accepts either price, so the count of two is what shows that both are listed.
  await waitFor(() =>
    expect(screen.getAllByRole('button', { name: /^Cancel order, Stop-loss, (40|39),000$/ })).toHaveLength(2),
  );
});
