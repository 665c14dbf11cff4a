/*
 * Checks that a change to a running bot gives way when the bot, or one grid of a hedge, ends
 * first. The parameterised test sends requests with a record read before the closing and expects
 * them to be rejected. The other tests open a form, render it, wait for one of its controls, and
 * only then change the bot behind it. A text must then take the place of the form.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { cancelOrderObservable } from '@/bot/change/botActions';
import { latestOf } from '@/bot/change/changesForTests';
import { cancelSingleOrder } from '@/bot/change/close/closeRequest';
import { pauseGrid } from '@/bot/change/pause/pauseFuturesGrid';
import { changeStop } from '@/bot/change/stops/futuresGridStops';
import { changeHedgeStop } from '@/bot/change/stops/hedgeStops';
import { botOrders } from '@/bot/live/botOrders';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { OutdatedError } from '@/change/checks';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { simulate, priceAt, futuresGrid, hedge, withoutReport, noProblem } from './botsForTests';
import * as open from './openers';
import { renderSheet } from './sheetForTests';

// While a sheet is open, the bot closes, or a part of it.

vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

test.each<[string, (bot: ExchangeOrder) => Promise<ChangeOutcome>]>([
  ['close the same grid', (bot) => cancelSingleOrder(bot, { side: 'short' })],
  // The sheet says that the other grid continues.
  ['close the other grid', (bot) => cancelSingleOrder(bot, { side: 'long' })],
  [
    'set a stop-loss for it',
    (bot) =>
      changeHedgeStop(
        bot,
        { name: 'stop-loss', part: 'short' },
        { stop_type: 'price', price: '200000' },
        () => undefined,
      ),
  ],
])('after another device has closed one grid of a hedge, does not %s', async (_, confirm) => {
  const bot = await hedge();
  // Closes only the short grid. `bot` is still the record from before this, so `confirm` acts on
  // what an open sheet would have shown.
  await firstValueFrom(cancelOrderObservable(bot, { short: { convert_into_earn_coin: true } }));
  expect(await confirm(bot)).toMatchObject({ status: 'rejected', error: expect.any(OutdatedError) });
  const { long, short } = (await latestOf(bot)).exchangeGridV4FuturesHedgeGridOrder ?? {};
  // The long grid must still run: in the second case, this shows that the rejected request didn't
  // close it anyway.
  expect([long?.isRunning, short?.isRunning]).toEqual([true, false]);
});

test('replaces the form for a stop once its grid of a hedge has ended', async () => {
  const bot = await hedge();
  open.showHedgeStop(bot, { stop: 'sl', part: 'short' });
  await renderSheet();
  // Without this wait, the missing field at the end would prove nothing, as the form might never
  // have appeared.
  await screen.findByRole('textbox');
  await firstValueFrom(cancelOrderObservable(bot, { short: { convert_into_earn_coin: true } }));
  await latestOf(bot);
  await screen.findByText("This grid has ended and can't be changed any more.");
  expect(screen.queryByRole('textbox')).toBeNull();
});

test('replaces the form once another device is closing the bot', async () => {
  const bot = await futuresGrid('long');
  await pauseGrid(bot);
  const paused = await latestOf(bot);
  open.ShowGridFuturesResumePosition(paused);
  await renderSheet();
  await screen.findByRole('button', { name: 'Resume' });
  const originOrderData = { status: 'canceling', hm_order_data: { status: 'unlockCurrency' } };
  // Puts the closing state straight into the stored bots while the form is open, without any
  // request from this form.
  botOrders.apply({ ...paused, originOrderData });
  await screen.findByText('Closing');
  // The bot is no longer paused, but the form must not take that change for the success of its own
  // request.
  expect(screen.queryByText('The bot has resumed')).toBeNull();
});

test('a form that a closing grid rejects is replaced by the reason', async () => {
  const bot = await futuresGrid('long');
  // For a price of 100, the stop is reached at 95 and sells for at least 94. At 90 that order
  // can't be filled, so the grid keeps waiting to close.
  const stop = { stop_type: 'price_limit', price: priceAt(0.95), limitPrice: priceAt(0.94) } as const;
  await changeStop(bot, 'stop-loss', stop, noProblem, withoutReport);
  open.showFuturesAdd(await latestOf(bot));
  await renderSheet();
  await screen.findByRole('textbox', { name: /^Amount/ });
  // Passes the stop and its limit price.
  await simulate('price', { coin: 'BTC', factor: 0.9 });
  await simulate('clock', { shift: 3000 });
  await latestOf(bot);
  await screen.findByText(/^Its stop-loss was reached: it waits to close at/);
  expect(screen.queryByRole('textbox')).toBeNull();
});
