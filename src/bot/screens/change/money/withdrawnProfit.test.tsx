/*
 * Tests the dialog that follows a withdrawal of profit: its title contains the amount, and it
 * offers to share the bot unless the grid has one of the excluded modes or types. `openDialog`
 * renders the `OverlayHost` first, as the dialog is opened by a function call and not rendered by
 * the tests themselves.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { gotoOrderShareProImp } from '@/bot/screens/share/gotoOrderShareProImp';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { notifyUserChange } from '@/network/user/userChange';
import { showWithdrawnProfit } from './showWithdrawnProfit';

vi.mock('@/bot/screens/share/gotoOrderShareProImp', () => ({ gotoOrderShareProImp: vi.fn() }));

const openDialog = (grid: { mode?: string; cate_type?: string }) => {
  render(<OverlayHost />);
  const bot = { id: '1', orderType: 'future_grid_v4', quote: 'USDT', exchangeGridV4FuturesOrder: grid };
  act(() => showWithdrawnProfit(bot as ExchangeOrder, '12.5 USDT'));
  return { bot, title: screen.getByRole('heading', { name: '12.5 USDT is in your account' }) };
};

test('offers to share the bot after a withdrawal of its profit', async () => {
  const { bot } = openDialog({ mode: 'normal' });
  await userEvent.click(screen.getByText('Share'));
  expect(gotoOrderShareProImp).toHaveBeenCalledWith(bot);
  expect(screen.queryByRole('heading')).toBeNull();
});

test.each([{ mode: 'coin_margin' }, { cate_type: 'LOAN_GRID' }, { cate_type: 'LEVERAGE_GRID' }])(
  'does not offer to share a grid with %o, and closes the dialog when the user changes',
  (grid) => {
    openDialog(grid);
    expect(screen.queryByText('Share')).toBeNull();
    // `act` applies the updates that the event causes before the next line, which looks for the
    // heading without waiting.
    act(notifyUserChange);
    expect(screen.queryByRole('heading')).toBeNull();
  },
);
