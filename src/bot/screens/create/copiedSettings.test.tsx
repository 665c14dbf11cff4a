/*
 * Checks what the creation form makes of settings copied from an existing bot. Each test converts
 * a server record into an order, opens `CreateBotDetails` with it and looks at the resulting page.
 * Two tests share a hedge copied from another user, which arrives with ranges but no investment;
 * the last one covers an arbitrage.
 */
import { screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { dispatch } from '@/base/store/store';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { Network } from '@/network/request/Network';
import { catalogueForTests } from './catalogueForTests';
import CreateBotDetails from './CreateBotDetails';

exchangeForTests();
catalogueForTests();

/** Opens the form for a hedge with the settings of another user's bot. It has a long and a short grid, but no investment. */
const openCopiedHedge = async () => {
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  // Each grid's record does have an investment of 100, so an empty investment in the form results
  // from `isPublished` and not from the data. Both grids share one range, which is why its text is
  // awaited with `findAllByText`.
  const grid = { top: '90000', bottom: '50000', row: '10', leverage: '2', quote_investment: '100' };
  const order = convertToExchangeOrder({
    hm_order_id: '7',
    hm_order_type: 'future_hedge_grid',
    base: 'BTC.PERP',
    quote: 'USDT',
    status: 'open',
    hm_order_data: { long: { ...grid, trend: 'long' }, short: { ...grid, trend: 'short' } },
  });
  const user = await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'future_hedge_grid',
    // `isPublished`: the bot belongs to another user, whose investment isn't copied.
    params: { type: 'createOrder', value: { order: { ...order, isPublished: true } } },
  });
  await screen.findAllByText('50,000.00 – 90,000.00 USDT');
  return user;
};

test('requests no liquidation price for a copied hedge without an investment', async () => {
  // The spy is set before the page opens, so that requests sent while the form loads are recorded
  // too. It still calls the original method.
  const post = vi.spyOn(Network, 'post');
  await openCopiedHedge();
  expect(document.body.textContent).toContain('Liquidation price--');
  // The server estimates liquidation prices at this address.
  expect(post.mock.calls.some(([{ url }]) => url.endsWith('/trade_info/'))).toBe(false);
});

test('discards the extra margin of a hedge if the user removes both grids', async () => {
  const user = await openCopiedHedge();
  await user.click(screen.getByRole('button', { name: 'More settings' }));
  // The amount must exceed the balance, so that the warning is there before the grids are removed.
  // Otherwise its absence at the end would prove nothing.
  await user.type(screen.getByRole('textbox', { name: /^Extra margin/ }), '999999999');
  const warning = 'The balance is too low';
  await screen.findByText(warning);
  // Two grids are left on the first pass and one on the second. The exact count also shows that no
  // question is open, as its own `Remove` button would be counted. That button comes last on the
  // page, hence `at(-1)` for the confirmation.
  for (const count of [2, 1]) {
    const removeButtons = await screen.findAllByRole('button', { name: 'Remove' });
    expect(removeButtons).toHaveLength(count);
    await user.click(removeButtons[0]!);
    // Confirms the question.
    await user.click(screen.getAllByRole('button', { name: 'Remove' }).at(-1)!);
  }
  // `queryByText` returns null if nothing matches, whereas `getByText` would throw.
  expect(screen.queryByText(warning)).toBeNull();
});

test('copies the daily settlement of a coin-margined arbitrage', async () => {
  // The record stores the setting as the number 1, which must arrive in the form as a switch that
  // is on.
  const order = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'cm_fsa',
    base: 'BTC',
    quote: 'USDT',
    hm_order_data: { auto_settlement: 1 },
  });
  await openPageForTests({ CreateBotDetails }, 'CreateBotDetails', {
    botType: 'cm_fsa',
    params: { type: 'createOrder', value: { order } },
  });
  // The switch "Turn the fees into USDT every day".
  expect((await screen.findByRole<HTMLInputElement>('switch', { name: /USDT/ })).checked).toBe(true);
});
