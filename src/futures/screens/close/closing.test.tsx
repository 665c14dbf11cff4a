/*
 * Tests closing a single position, from the size in the form to the order and the message about
 * the result. Some tests render only a form or hook with given values, while others send orders to
 * the sandbox and compare the account afterwards. Many of them deal with a displayed position that
 * is no longer current, because another device, a price move or a lost response came in between.
 * `openPosition` provides the common start, a long position of 0.03 BTC.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import type { ComponentProps } from 'react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test, vi } from 'vitest';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import * as banners from '@/component/banner/showSuccessBanner';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import * as toasts from '@/component/toast/toast';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { fetchPosition, refetchAccount } from '@/futures/account/livePosition';
import { closeManualPosition } from '@/futures/close/closeManualPosition';
import { getActiveOrders } from '@/futures/orders/customOrders';
import * as feeRates from '@/futures/pair/feeRates';
import { queryCashflows } from '@/futures/records/cashflows';
import { queryFutures } from '@/futures/requests';
import { TrialFundAPI } from '@/futures/trialFund/TrialFundAPI';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { notifyUserChange } from '@/network/user/userChange';
import { ClosePartForm } from './ClosePartForm';
import { quantityOfShare, useCloseSize } from './CloseSizeFields';
import { CloseSplitForm } from './CloseSplitForm';
import { openPosition, placeOrder, startFuturesForEachTest, symbol } from './futuresOrdersForTests';
import { openCloseSheet } from './openCloseSheet';

const getSandbox = startFuturesForEachTest();

test.each([
  // A full share isn't rounded, others are rounded down to three decimals.
  ['0.0157', 1, '0.0157'],
  ['-0.0157', 1, '0.0157'],
  ['0.0157', 0.5, '0.007'],
])('of a position of %s, a share of %s closes a quantity of %s', (held, share, quantity) => {
  expect(quantityOfShare(held, share, 3)).toBe(quantity);
});

test('does not close what another device adds right before the press', () => {
  // Only the clock of `performance` is faked, so the test decides how long a value has been
  // displayed.
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const { result, rerender } = renderHook(({ openQuantity }) => useCloseSize(openQuantity, symbol), {
    initialProps: { openQuantity: '0.05' },
  });
  // A displayed value counts as read after one second.
  vi.advanceTimersByTime(3000);
  // No time passes between this change and the next line, so the user can't have read 0.5 yet. The
  // share is still 1, as 0.05 was the whole position when it was read.
  rerender({ openQuantity: '0.5' });
  expect(result.current.getClosedPart()).toEqual({ quantity: '0.05', share: 1 });
  // Exactly one second is enough for the new size to count as read.
  vi.advanceTimersByTime(1000);
  expect(result.current.getClosedPart()).toEqual({ quantity: '0.5', share: 1 });
});

test('does not place closing orders for a size that has changed right before the press', async () => {
  // Timers such as `setTimeout` stay real, as typing, requests and waiting depend on them.
  vi.useFakeTimers({ toFake: ['performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const showErrorToast = vi.spyOn(toasts, 'showErrorToast');
  const position = await openPosition();
  // `methodTabs` would be the selector of the closing method.
  const formOf = (displayed: typeof position) => (
    <CloseSplitForm position={displayed} methodTabs={null} onDone={() => {}} />
  );
  const { rerender } = render(formOf(position));
  for (const [name, text] of [
    ['Lowest price', '80000'],
    ['Highest price', '90000'],
    ['Number of orders', '2'],
  ] as const)
    await userEvent.type(screen.getByRole('textbox', { name }), text);
  // Makes the initial 0.03 count as read before the size changes.
  vi.advanceTimersByTime(3000);
  await placeOrder({ type: 'MARKET_QTY', amount: '0.01' });
  // The button shows 0.04 from now on, but the clock stands still, so the last size that counts as
  // read is 0.03.
  rerender(formOf({ ...position, positionQuantity: '0.04' }));
  await userEvent.click(screen.getByRole('button', { name: 'Place orders for 0.04 BTC' }));
  // The click doesn't wait for the form to finish, so the message has to be awaited.
  await vi.waitFor(() => expect(showErrorToast).toHaveBeenCalledWith(new OutdatedError()));
  expect((await firstValueFrom(getActiveOrders())).rows).toEqual([]);
});

test('estimates the profit at the market price if the limit can be filled immediately', async () => {
  vi.spyOn(feeRates, 'useKnownFeeRate').mockReturnValue(feeRates.DEFAULT_FEE_RATE);
  const zero = new SafeDecimal(0);
  // Only the price that the form passes to this function matters here. The zeros merely fill the
  // result.
  const resultOf = vi.fn<ComponentProps<typeof ClosePartForm>['resultOf']>(() => ({
    result: zero,
    earlierProfit: zero,
  }));
  const onSend = vi.fn();
  const settings = {
    tradedPair: symbol,
    openQuantity: '0.03',
    lockKey: 'test',
    limitSide: 'SELL',
    onDone: () => {},
  } as const;
  render(<ClosePartForm {...settings} resultOf={resultOf} onSend={onSend} />);
  const field = await screen.findByRole<HTMLInputElement>('textbox', { name: 'Price' });
  // Suggested once the price is known.
  await waitFor(() => expect(Number(field.value)).toBeGreaterThan(0));
  // The suggestion serves as the market price, so that the test doesn't depend on a certain rate.
  const marketPrice = Number(field.value);
  // Returns the price used for the estimate as a multiple of the market price. The field is
  // cleared first, as typing adds to its text.
  const estimateAt = async (limit: number) => {
    await userEvent.clear(field);
    await userEvent.type(field, String(limit));
    await waitFor(() => expect(resultOf).toHaveBeenCalled());
    return Number(resultOf.mock.lastCall?.[0].price) / marketPrice;
  };
  // The limit sells, so at half the market price it can be filled at once, and the estimate uses
  // the market price: the ratio is about 1, not 0.5.
  expect(await estimateAt(Math.round(marketPrice / 2))).toBeCloseTo(1, 1);
  // At twice the market price, the order has to wait for its limit, which is then the price of the
  // estimate.
  expect(await estimateAt(Math.round(marketPrice * 2))).toBeCloseTo(2, 1);
});

test('after the last part is closed, states the result of the whole position', async () => {
  // Ends without an order, as the test needs only the arguments that the form passes on.
  const onSend = vi.fn<ComponentProps<typeof ClosePartForm>['onSend']>(async () => ({
    status: 'stopped',
    done: 0,
  }));
  // The last part has lost 8 USDT, those before have earned 74.
  const resultOf = () => ({ result: new SafeDecimal(-8), earlierProfit: new SafeDecimal(74) });
  render(
    <ClosePartForm
      {...{ tradedPair: symbol, openQuantity: '0.03', lockKey: 'test', resultOf, onSend }}
      onDone={() => {}}
    />,
  );
  await userEvent.click(screen.getByRole('button', { name: /^Close 0.03/ }));
  // 66 is the total of the position, 74 - 8. The text must state this gain, not the loss of 8 from
  // the last part.
  expect(onSend.mock.calls[0]?.[0].closeProfitText(new SafeDecimal(66))).toContain('+66.00 USDT');
});

test.each([
  ['a part', '0.01', undefined, 'Part of the position is closed'],
  ['a part at a limit below the market', '0.01', 0.999, 'Part of the position is closed'],
  ['everything at a limit below the market', '0.03', 0.999, 'Position closed'],
  ['everything at a limit above the market', '0.03', 1.01, 'The closing order is placed'],
])('says whether %s is closed', async (_, quantity, limit, title) => {
  // Drops the calls recorded so far, so that a banner from an earlier row can't satisfy the check
  // below.
  const showBanner = vi.spyOn(banners, 'showSuccessBanner').mockReset();
  const position = await openPosition();
  // At an entry price of 60000, the factor 0.999 gives 59940.0, which a sale reaches at once, and
  // 1.01 gives 60600.0, where the order stays open. Without a limit, the price is undefined and a
  // market order is sent.
  const price = limit ? (Number(position.avgPrice) * limit).toFixed(1) : undefined;
  await closeManualPosition({ position, quantity, price }, { symbol });
  await vi.waitFor(() => expect(JSON.stringify(showBanner.mock.calls)).toContain(title));
});

test('keeps the chosen part of the position while the user compares ways to close it', async () => {
  const position = await openPosition();
  render(<SheetHost />);
  // The sheet is opened by a function call and not by the rendered host, so it is discarded
  // explicitly, even if the test fails.
  onTestFinished(() => act(discardSheets));
  act(() => openCloseSheet(position));
  // Looks up the field on each use, as another tab may render a new element in place of the old
  // one.
  const quantity = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Amount to close' });
  await userEvent.clear(await quantity());
  await userEvent.type(await quantity(), '0.01');
  // The amount has to survive both the change to another form and the way back.
  for (const name of ['Split', 'Market']) {
    await userEvent.click(screen.getByRole('tab', { name }));
    expect((await quantity()).value).toBe('0.01');
  }
});

test('splits the whole position into orders that leave nothing open', async () => {
  const position = await openPosition();
  render(<CloseSplitForm position={position} methodTabs={null} onDone={() => {}} />);
  for (const [name, text] of [
    ['Lowest price', '80000'],
    ['Highest price', '90000'],
    // 0.03 BTC can't be divided by 7 without a remainder.
    ['Number of orders', '7'],
  ] as const)
    await userEvent.type(screen.getByRole('textbox', { name }), text);
  await userEvent.click(screen.getByRole('button', { name: 'Place orders for 0.03 BTC' }));
  const placed = async () => (await firstValueFrom(getActiveOrders())).rows.map(({ qty }) => qty);
  // Waits for all seven orders, as the sum of fewer would say nothing about the remainder.
  await vi.waitFor(async () => expect(await placed()).toHaveLength(7));
  // Seven equal orders of 0.004 would add up to 0.028 and leave 0.002 BTC open. The decimal sum
  // avoids the rounding errors of floating-point numbers.
  expect(SafeDecimal.sum(0, ...(await placed())).toFixed()).toBe('0.03');
});

test('closes a part, then the rest, and never reverses the position', async () => {
  const readFreeBalance = async () => {
    const balances = await fetchFuturesListForTests('/account', 'balances');
    return Number(balances.find(({ coin }) => coin === 'USDT')?.free);
  };
  // Read before the position is opened, so that the difference at the end includes the costs of
  // opening it.
  const before = await readFreeBalance();
  const position = await openPosition();
  // `position` is not updated by this, so the later calls pass on the outdated size of 0.03, as a
  // sheet that stays open would.
  expect(await closeManualPosition({ position, quantity: '0.01' }, { symbol })).toMatchObject({
    status: 'accepted',
  });
  expect(await fetchPosition(position.position_id)).toMatchObject({ positionQuantity: '0.02' });

  // The sheet still shows the initial size.
  const tooMuch = await closeManualPosition({ position, quantity: '0.03' }, { symbol });
  expect(tooMuch).toMatchObject({ error: { message: expect.stringContaining('Size 0.02 BTC') } });

  // The market falls after the sheet was read: the message shows the realized profit.
  await getSandbox().movePrice('BTC', 0.9);
  const closeProfitText = vi.fn();
  // Called with the total profit of the position, once it is closed.
  await closeManualPosition({ position, quantity: '0.02' }, { symbol, closeProfitText: closeProfitText });
  await vi.waitFor(() => expect(closeProfitText).toHaveBeenCalledOnce());
  const [total] = closeProfitText.mock.calls[0] ?? [];
  // 0.02 BTC have lost a tenth of their value.
  expect(Number(total)).toBeLessThan(-50);
  // With no position left, the change of the free balance is what the position has earned or lost
  // in total, including the part closed before the price fell. The reported profit must agree with
  // it.
  expect(Number(total)).toBeCloseTo((await readFreeBalance()) - before, 4);
  // Nothing is left to close, so the repeated order must be rejected. If it were filled, it would
  // open a short position of 0.02.
  expect(await closeManualPosition({ position, quantity: '0.02' }, { symbol })).toMatchObject({
    status: 'rejected',
    error: new OutdatedError(),
  });
  expect(await firstValueFrom(queryFutures('/account'))).toMatchObject({ positions: [] });
});

test('states no result if trial funds have paid a part of it, also if that has used them up', async () => {
  // It pays a tenth of costs and losses, up to 10 USDT.
  const [coupon] = await firstValueFrom(TrialFundAPI.getCouponList());
  // Redeemed before the position is opened, so that the funds take part in its costs from the
  // start.
  await firstValueFrom(TrialFundAPI.redeemCoupon({ coupon_id: coupon?.coupon_id }));
  const position = await openPosition();
  // As the funds pay a tenth, a loss of 100 USDT is enough to use up their 10.
  await getSandbox().movePrice('BTC', 0.9);
  const closeProfitText = vi.fn();
  await closeManualPosition({ position, quantity: '0.03' }, { symbol, closeProfitText });
  // The function is still called, but with undefined in place of a total, so the message can leave
  // out the figure.
  await vi.waitFor(() => expect(closeProfitText).toHaveBeenCalledWith(undefined));
});

test('does not close a part of a position that another device has reversed', async () => {
  // The account holds 0.03, while the displayed copy has the opposite sign. This is the same
  // mismatch as after a reversal elsewhere, without the need to place further orders.
  const displayed = { ...(await openPosition()), positionQuantity: '-0.03' };
  expect(await closeManualPosition({ position: displayed, quantity: '0.01' }, { symbol })).toMatchObject({
    status: 'rejected',
    error: expect.any(OutdatedError),
  });
});

test('reports a closed position only to the user who has closed it', async () => {
  const position = await openPosition();
  const [closeProfitText, showBanner] = [vi.fn(), vi.spyOn(banners, 'showSuccessBanner')];
  await closeManualPosition({ position, quantity: '0.03' }, { symbol, closeProfitText });
  // The order is accepted by now, but its message is still to come, so the change of user falls
  // right between the two.
  notifyUserChange();
  // The message would follow after the account and the profit have loaded.
  await refetchAccount();
  // That no message appears can't be awaited, so the test makes such requests itself to give the
  // message enough time to show up.
  await firstValueFrom(queryCashflows([position.position_id], true));
  await refetchAccount();
  expect([closeProfitText, showBanner].flatMap(({ mock }) => mock.calls)).toEqual([]);
});

test('closes a third once if the response is lost and the user presses again', async () => {
  const position = await openPosition();
  // Market orders that close a position use this path.
  await getSandbox().simulate('faults', {
    path: '/futureApiHostV2/order/twap',
    kind: 'lostResponse',
    times: 1,
  });
  // Simulates a search that doesn't find the order in time.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  // Passes the share along with the quantity, as the quantity changes with the size of the
  // position while the share stays the same.
  const closeThird = (quantity: string) =>
    closeManualPosition({ position, quantity, share: 1 / 3 }, { symbol });
  // The order was filled, and only its response was lost. With the search finding nothing, the app
  // can't tell, so the outcome is unknown and not rejected.
  expect(await closeThird('0.01')).toMatchObject({ status: 'unknown' });
  // A third of the remaining position. The same share makes this a retry, despite the other quantity.
  expect(await closeThird('0.006')).toMatchObject({ status: 'accepted', isEarlier: true });
  // A second order would have left 0.014.
  expect(await fetchPosition(position.position_id)).toMatchObject({ positionQuantity: '0.02' });
});
