/*
 * Tests the pause sheets from opening to the changed bot: drafts of typed prices, the note about a
 * pending reduction, and the pause of a spot grid. An opener or action has to run first, then
 * `renderSheet` draws the sheet. The tests read the bot again with `latestOf` after a change, as
 * the object they hold is not updated.
 */
import { screen, waitFor, cleanup } from '@testing-library/react';
import userEvent, { type UserEvent } from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { isPaused } from '@/bot/card/botState';
import { latestOf } from '@/bot/change/changesForTests';
import { reducePosition } from '@/bot/change/position/reduce';
import { botActionsFor } from '@/bot/screens/change/actions/botActionsFor';
import { priceAt, futuresGrid, spotGrid } from '@/bot/screens/change/botsForTests';
import * as open from '@/bot/screens/change/openers';
import { renderSheet } from '@/bot/screens/change/sheetForTests';
import { pausePriceDrafts } from './pausePriceDrafts';

// Vitest hoists this call above the imports, so the openers already get the mock. It displays
// nothing by itself.
vi.mock('@/component/sheet/openLazySheet', () => ({ openLazySheet: vi.fn() }));

/** Taps a button as soon as it is enabled. */
const tap = async (user: UserEvent, name: RegExp) => {
  const button = await screen.findByRole('button', { name });
  // The futures sheet disables its button until the preview has arrived, so an immediate click
  // could have no effect. A missing attribute also counts as enabled.
  await waitFor(() => expect(button.getAttribute('aria-disabled')).not.toBe('true'));
  await user.click(button);
};

test('keeps typed pause prices until they are sent', async () => {
  const bot = await futuresGrid('long');
  const user = userEvent.setup({ pointerEventsCheck: 0 });
  // `cleanup` unmounts the previous sheet and with it the React state, so typed text can only come
  // back through `pausePriceDrafts`.
  const show = async () => {
    cleanup();
    open.showFuturesPause(await latestOf(bot));
    await renderSheet();
    return user.click(await screen.findByRole('tab', { name: 'At a price' }));
  };
  const valueOf = (name: RegExp) => screen.getByRole<HTMLInputElement>('textbox', { name }).value;
  await show();
  // Has to lie above the latest price, as a passed upper price would keep the button disabled.
  const typed = priceAt(1.2);
  await user.type(screen.getByRole('textbox', { name: /^Above/ }), typed);
  await show();
  expect(valueOf(/^Above/)).toBe(typed);
  await tap(user, /^Set the prices$/);
  // The draft is deleted only after an accepted outcome, so an empty map also shows that the
  // request succeeded.
  await waitFor(() => expect(pausePriceDrafts.size).toBe(0));
});

test('warns before a pause that a pending reduction can lapse', async () => {
  const bot = await futuresGrid('long');
  const reduction = { amount: '0.001', condition: priceAt(1.1) };
  const { status } = await reducePosition(
    bot,
    reduction,
    () => of(true),
    () => {},
  );
  // Without an accepted reduction there would be no note to find, so a failure shows up here
  // first.
  expect(status).toBe('accepted');
  open.showFuturesPause(await latestOf(bot));
  await renderSheet();
  expect(await screen.findByText(/^A reduction waits for a price of .* It lapses/)).toBeTruthy();
});

test('pauses a spot grid only after the confirmation', async () => {
  const bot = await spotGrid();
  botActionsFor(bot)
    .find(({ key }) => key === 'pause')
    ?.run(bot);
  await renderSheet();
  await screen.findByText(/^The bot cancels its orders/);
  // Opening the sheet must not pause the bot yet.
  expect(isPaused(await latestOf(bot))).toBe(false);
  await tap(userEvent.setup({ pointerEventsCheck: 0 }), /^Pause$/);
  await waitFor(async () => expect(isPaused(await latestOf(bot))).toBe(true));
});
