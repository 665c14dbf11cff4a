/*
 * Checks which settings the page hands to `changeCard` when the user saves a new order of sources
 * or turns transfers off. The mock rejects each change, so the edit stays unsaved between the two
 * steps.
 */
import { waitFor } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { changeCard } from '@/card/changeCard';
import { button, card, isDisabled, mockCardServer, open, product, spot } from './moneyPagesForTests';
import PayCardAutoTransfer from './PayCardAutoTransfer';

// Rejects changes by default, so that the forms keep their input.
vi.mock('@/card/changeCard', () => ({ changeCard: vi.fn(async () => ({ status: 'rejected' })) }));

let responses: ReturnType<typeof mockCardServer>;
beforeEach(() => {
  responses = mockCardServer();
  vi.mocked(changeCard).mockClear();
});

test('saves the order of sources for automatic transfers, and turns them off without unsaved edits', async () => {
  const user = await open({ PayCardAutoTransfer });
  expect(await isDisabled('Save changes')).toBe(true);
  await user.click(await button('Also take from Arbitrage-XRP/USDT'));
  await user.click(await button('Move Arbitrage-XRP/USDT up'));
  await user.click(await button('Save changes'));
  const setting = responses['card/auto_transfer'];
  // The product is added after the spot account, then moved up, which gives [product, spot].
  const newSetting = { ...setting, transfer_source_list: [product, spot] };
  expect(changeCard).toHaveBeenLastCalledWith(
    'setAutoTransfer',
    { card, ...newSetting, displayed: setting },
    expect.anything(),
  );
  // The new order was rejected, so it is still unsaved.
  await waitFor(async () => expect(await isDisabled('Turn off')).toBe(false));
  await user.click(await button('Turn off'));
  // Turning off sends the server's `setting` with its old order of sources. The unsaved order must
  // not slip in with it.
  expect(changeCard).toHaveBeenLastCalledWith(
    'setAutoTransfer',
    { card, ...setting, enabled: false, displayed: setting },
    expect.anything(),
  );
});
