/*
 * Checks which ways to share are offered for different bots, and that a link without an id fails.
 * Each test first renders `SheetHost`, then calls `gotoOrderShareProImp` and reads the opened
 * sheet from the screen. The poster's loading, its sheet and `shareOrCopy` are replaced, so no
 * picture is built and nothing is shared.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { GridV4FuturesShareRatio } from '@/bot/share/shareRequests';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetHost } from '@/component/sheet/SheetHost';
import { shareOrCopy } from '@/component/toast/shareOrCopy';
import { gotoOrderShareProImp } from './gotoOrderShareProImp';

// An empty poster is enough, as the replaced `PosterSheet` below ignores its content.
vi.mock('./loadBotPoster', () => ({ loadBotPoster: async () => ({}) }));
vi.mock('@/component/toast/shareOrCopy', () => ({ shareOrCopy: vi.fn() }));
vi.mock('@/share/views/PosterSheet', () => ({ PosterSheet: () => <p>The picture</p> }));
afterEach(() => {
  cleanup();
  // Sheets are opened by a function call, outside the rendered tree, so they are discarded
  // separately from unmounting.
  discardSheets();
});

const allOptions = ['As a picture', 'As a link', 'Let others follow it'];

test.each<[string, Partial<ExchangeOrder>, string[]]>([
  ['a running spot grid', { orderType: 'grid_v5', isRunning: true }, allOptions],
  ['a copy', { orderType: 'grid_v5', isRunning: true, copyType: 'copy_trade' }, allOptions.slice(0, 2)],
  ['a copy by link', { orderType: 'grid_v5', isRunning: true, copyType: 'webshare' }, allOptions.slice(0, 2)],
  // Its third option only sets the profit share for copies by link, and has another title.
  ['a running futures grid', { orderType: 'future_grid_v4', isRunning: true }, allOptions.slice(0, 2)],
  // Opens the picture at once, as there is no other way to share it.
  ['a closed bot', { orderType: 'grid_v5', isRunning: false }, ['The picture']],
])('offers the matching ways to share %s', async (_, bot, expectedOptions) => {
  render(<SheetHost />);
  act(() => gotoOrderShareProImp({ id: '1', ...bot } as ExchangeOrder));
  // Waits for the expected texts first. `queryByText` below doesn't wait, so it would find
  // nothing, and prove nothing, before the sheet has opened.
  for (const option of expectedOptions) expect(await screen.findByText(option)).toBeTruthy();
  const missingOptions = [...allOptions, 'The picture'].filter((option) => !expectedOptions.includes(option));
  for (const missingOption of missingOptions) expect(screen.queryByText(missingOption)).toBeNull();
});

test('does not call a one-click position a bot', async () => {
  render(<SheetHost />);
  // The sheet's title depends on the order type, through `shareTextsOf`.
  act(() => gotoOrderShareProImp({ id: '1', orderType: 'futures_lite', isRunning: true } as ExchangeOrder));
  await screen.findByText('Share this position');
  expect(screen.queryByText(/\bbot\b/i)).toBeNull();
});

test('does not share a link if the server returns no id', async () => {
  // `of` emits at once, which suits `addressOf`, as it takes the first value of the reply.
  vi.spyOn(GridV4FuturesShareRatio, 'getOrderShareInfo').mockReturnValue(
    of<never>({ shared_id: '' } as never),
  );
  render(<SheetHost />);
  act(() => gotoOrderShareProImp({ id: '1', orderType: 'grid_v5', isRunning: true } as ExchangeOrder));
  fireEvent.click(await screen.findByText('As a link'));
  // `shareOrCopy` receives a promise of the link.
  await expect(vi.mocked(shareOrCopy).mock.lastCall?.[0]).rejects.toMatchObject({ isUnknown: true });
});
