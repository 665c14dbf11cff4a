/*
 * Takes a copy of a shared position through the rendered sheets, from the raw record to the
 * request. The form shows the leader's profit share, a first click leads to a confirmation that
 * repeats it, and the order is sent after a second click. Pair data and leverage tiers are loaded
 * before the sheet opens, because the form depends on both.
 */
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { OneClickAPI } from '@/futures/oneClick/OneClickAPI';
import { leverageTiersOf } from '@/futures/pair/leverageTiers';
import { openSharedPosition } from '@/futures/screens/open/openers';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';

// The user has opened a futures account.
shareExchangeForTests({ isEnableManualAccount: true });

test('a copy is sent with the id of the shared position after the user has seen the profit share', async () => {
  SymbolDataProvider.init();
  await waitFor(() => expect(SymbolDataProvider.getSymbol('BTC.PERP/USDT')).toBeTruthy());
  // No position can be opened until the leverage tiers are loaded.
  await queries.fetch(leverageTiersOf('BTC.PERP/USDT'));
  // The spy still calls the original method and records the arguments that are checked at the end.
  const create = vi.spyOn(OneClickAPI, 'createOrder');
  // The leader passed below has no id, so the expected `copy_from` of '7' has to come from
  // `hm_order_id`.
  const record = {
    hm_order_id: '7',
    status: 'open',
    base: 'BTC.PERP',
    quote: 'USDT',
    side: 'SELL',
    leverage: '5',
    quote_invest: '200',
    active_position_avg_price: '50000',
  };
  render(<SheetsForTests />);
  act(() =>
    openSharedPosition(
      record,
      { share: 0.1, isLeaderShareUnchanged: () => of(true), name: 'Anna' },
      // Only used for users who have to sign in or open an account first.
      { dispatch: () => {}, getState: () => undefined },
    ),
  );
  await userEvent.type(await screen.findByRole('textbox', { name: /^Investment/ }), '100');
  // The share of 0.1 is displayed as 10%. `getByText` throws on several matches, so it appears
  // once here, and a second time when the confirmation opens above the form.
  expect(screen.getByText('10%')).toBeTruthy();
  expect(screen.getByText(/Anna/)).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Copy' }));
  // The confirmation shows the profit share again.
  await waitFor(() => expect(screen.getAllByText('10%')).toHaveLength(2));
  // This check has to follow the wait above: the confirmation is open by now, and still nothing
  // was sent.
  expect(create).not.toHaveBeenCalled();
  await userEvent.click(screen.getByRole('button', { name: 'Copy · 100 USDT' }));
  await waitFor(() => expect(create).toHaveBeenCalledTimes(1));
  expect(create.mock.calls[0]?.[0]).toMatchObject({ copy_from: '7', copy_type: 'copy_trade' });
});
