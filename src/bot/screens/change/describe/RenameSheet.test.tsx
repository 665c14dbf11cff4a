/*
 * Checks that the enter key follows the same conditions as the save button. `renameBot` is
 * replaced by a mock that accepts each name, while the rest of its module stays real, so calls can
 * be counted without sending a request.
 */
import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { renameBot } from '@/bot/change/describe/nameAndNote';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import RenameSheet from './RenameSheet';

vi.mock('@/bot/change/describe/nameAndNote', async (load) => ({
  ...(await load<object>()),
  renameBot: vi.fn(() => Promise.resolve({ status: 'accepted' })),
}));

test('the enter key submits a name only if the button is enabled', async () => {
  const record = { hm_order_id: '1', hm_order_type: 'grid_v5', base: 'BTC', quote: 'USDT', status: 'open' };
  const bot = convertToExchangeOrder({
    ...record,
    customize_name: 'Holiday',
    hm_order_data: { top: '2', bottom: '1', row: 2 },
  });
  // Fails early if the record can't be converted, and narrows the type for the sheet's `bot`.
  if (!bot) throw new Error('This is no bot');
  render(<RenameSheet bot={bot} onDone={() => {}} />);
  const field = screen.getByRole('textbox');
  // The button is disabled for the current name, and for a blank one.
  await userEvent.type(field, '{Enter}');
  await userEvent.clear(field);
  await userEvent.type(field, ' {Enter}');
  expect(renameBot).not.toHaveBeenCalled();
  // The field still contains the space from above, which the sheet removes.
  await userEvent.type(field, 'Winter{Enter}');
  // The field holds ' Winter' at this point. The single call also shows that the two earlier enter
  // keys sent nothing.
  expect(renameBot).toHaveBeenCalledExactlyOnceWith(bot, 'Winter');
});
