/*
 * Runs trailing stops end to end: a market order opens a position, the account is read back and
 * parsed, and a stop is set either through the sheet or directly with `sendTrailingStop`. The
 * results are checked by asking the exchange for its pending triggers, not just by looking at the
 * screen. The tests share one exchange, and nothing here closes a position, so each test trades a
 * pair of its own.
 */
import { act, render, renderHook, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { afterEach, expect, test } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { useToasts } from '@/component/toast/toasts';
import { fetchFuturesListForTests } from '@/futures/account/fetchFuturesListForTests';
import { toCustomAsset } from '@/futures/account/parseAccount';
import { sendTrailingStop } from '@/futures/exits/useCreatePositionTrack';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { changeFutures, queryFutures } from '@/futures/requests';
import { openTrailingStopSheet } from './openTrailingStopSheet';

const { movePrice } = shareExchangeForTests();
// Two of the tests end with their sheet still open. Without this, the next test could find the old
// field "Callback" as well as its own.
afterEach(() => act(discardSheets));

/**
 * Reads the stops from the exchange, without a filter for a pair. The tests compare the whole
 * list, so an old stop that was left beside its replacement would fail them too.
 */
const stops = async () => {
  const query = { trigger_function: 'POSITION', state: 'SUBMITTED,WAITING' };
  const triggers = await fetchFuturesListForTests('/smart_trigger/active', 'triggers', query);
  return triggers.map(({ callback_value }) => Number(callback_value));
};

test('asks for confirmation if a narrower trailing stop would be farther from the price', async () => {
  const symbol = 'BTC.PERP/USDT';
  const order = { symbol, side: 'BUY', type: 'MARKET', spending: '2000', position_side: 'BOTH' };
  await firstValueFrom(postCustomOrder(order));
  // Takes the first position in the account, so this test needs to run before another one opens a
  // position. The later tests search by symbol instead.
  const [position] = toCustomAsset(await firstValueFrom(queryFutures('/account'))).positions;
  if (!position) throw new Error('There is no position');
  await sendTrailingStop(
    position,
    { callbackType: 'CALLBACK_RANGE', callbackValue: '8000' },
    // No current stop has to be cancelled.
    undefined,
    // Replaces the default messages.
    () => {},
  );
  // The best price is about 5000 above the latest, so the stop is about 3000 below the latest.
  await movePrice('BTC', 1.08);
  // Each factor applies to the price at that moment: 1.08 × 0.93 ≈ 1.004, so the price is nearly
  // back at its start while the stop still follows the peak.
  await movePrice('BTC', 0.93);

  render(
    <>
      <SheetsForTests />
      <OverlayHost />
    </>,
  );
  act(() => openTrailingStopSheet(position));
  const findDistance = () => screen.findByRole<HTMLInputElement>('textbox', { name: 'Callback' });
  const distance = await findDistance();
  expect(distance.value).toBe('8000');
  // Looks the field up again on each call, because the sheet is closed and reopened in between and
  // an earlier element would no longer be on the screen.
  const change = async (to: string) => {
    const field = await findDistance();
    await userEvent.clear(field);
    await userEvent.type(field, to);
    await userEvent.click(screen.getByRole('button', { name: 'Set' }));
  };
  // Types without `change`, as the message has to appear before "Set" is pressed.
  await userEvent.clear(distance);
  await userEvent.type(distance, '0');
  await waitFor(() => expect(screen.getByRole('alert').textContent).toBe('The distance must be above 0'));
  // 6000 below the latest price is farther away than the current stop.
  await change('6000');
  await userEvent.click(await screen.findByRole('button', { name: 'Keep the current one' }));
  expect(await stops()).toEqual([8000]);
  // 1000 below the latest price is nearer than the current stop at about 3000 below, so this
  // change goes through without a question.
  await change('1000');
  await waitFor(async () => expect(await stops()).toEqual([1000]));

  act(discardSheets);
  act(() => openTrailingStopSheet(position));
  // The current stop is now 1000 below the latest price, so 6000 asks for confirmation again. The
  // button is found first and pressed after the price has moved, which makes the confirmed figures
  // outdated.
  await change('6000');
  const confirmButton = await screen.findByRole('button', { name: 'Change it' });
  // The stop would now close at a lower price than the confirmation shows. The price falls by less than 1000, as the current stop
  // would close the position otherwise.
  await movePrice('BTC', 0.988);
  const toasts = renderHook(useToasts);
  await userEvent.click(confirmButton);
  await waitFor(() => expect(JSON.stringify(toasts.result.current)).toContain('Something changed'));
  expect(await stops()).toEqual([1000]);
});

test('changes a trailing stop without a duplicate if the old one could not be cancelled at first', async () => {
  const order = {
    symbol: 'ETH.PERP/USDT',
    side: 'BUY',
    type: 'MARKET',
    spending: '500',
    position_side: 'BOTH',
  };
  await firstValueFrom(postCustomOrder(order));
  const { positions } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  const position = positions.find(({ symbol }) => symbol === order.symbol);
  if (!position) throw new Error('There is no position');
  const set = (callbackValue: string, old?: FutureTriggerOrder) =>
    sendTrailingStop(position, { callbackType: 'CALLBACK_RATE', callbackValue }, old, () => {});
  await set('20');
  // At this point the pair has one pending trigger, the stop at 20 %. It has to be read before the
  // next call adds a second one.
  const [old] = await firstValueFrom(queryPendingTriggers(order.symbol));
  // A first attempt has placed the new stop, but was interrupted before it cancelled the old one.
  await set('10');
  // Repeats the request, this time with the old stop to cancel. It has to be accepted although an
  // equal stop exists, and the list below must hold exactly one entry: neither the stop at 20 %
  // nor a second one at 10 % may remain.
  expect(await set('10', old)).toMatchObject({ status: 'accepted' });
  // The server stores 10 % as 0.1.
  expect(await firstValueFrom(queryPendingTriggers(order.symbol))).toMatchObject([{ callback_value: '0.1' }]);
});

test('points out that a position would be liquidated before its trailing stop closes it', async () => {
  const symbol = 'SOL.PERP/USDT';
  // Comes before the order, so that the position opens with its own isolated margin. With cross
  // margin, the rest of the balance would also back it and move the liquidation price away.
  await firstValueFrom(changeFutures('/symbol_config/isolated_mode', { symbol, isolated_mode: 'ISOLATED' }));
  const order = { symbol, side: 'BUY', type: 'MARKET', spending: '500', position_side: 'BOTH' };
  await firstValueFrom(postCustomOrder(order));
  const { positions } = toCustomAsset(await firstValueFrom(queryFutures('/account')));
  const position = positions.find((held) => held.symbol === symbol);
  if (!position) throw new Error('There is no position');
  render(<SheetsForTests />);
  act(() => openTrailingStopSheet(position));
  await userEvent.click(await screen.findByRole('tab', { name: 'Rate' }));
  const field = screen.getByRole('textbox', { name: 'Callback' });
  // With a leverage of 10, the position is liquidated about 10 % below its price.
  await userEvent.type(field, '15');
  // 15 % is beyond the liquidation at about 10 %, so the notice appears. 5 % is reached earlier,
  // so it has to go away again.
  await screen.findByText(/After liquidation/);
  await userEvent.clear(field);
  await userEvent.type(field, '5');
  await waitFor(() => expect(screen.queryByText(/After liquidation/)).toBeNull());
});
