import { act, screen, waitFor, within } from '@testing-library/react';
import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { loseSheets } from '@/component/sheet/appSheet';
import { noonForTests } from '../noonForTests';
import EarnProductPage from '../product/EarnProductPage';

vi.mock('@/bot/create/identityGate', () => ({ CreateOrderPrepare: () => of(true) }));

noonForTests();

const sheetWith = async (button: string) => {
  const dialogs = await screen.findAllByRole('dialog');
  const sheet = dialogs
    .map((dialog) => within(dialog))
    .find((one) => one.queryByRole('button', { name: button }));
  if (!sheet) throw new Error(`no sheet has "${button}"`);
  return sheet;
};

test('staked coins are locked for one term only, and leaving it early has its price', async () => {
  const pages = { Home: () => 'Home', FMStakingDetailPage: EarnProductPage };
  const user = await openPageForTests(pages, 'FMStakingDetailPage', { productId: '102' });
  await screen.findByText(/^Locked until .*, then again$/);
  await user.click(screen.getByRole('button', { name: 'Stake' }));
  await user.type(await screen.findByRole('textbox', { name: 'Amount' }), '0.5');
  await user.click(screen.getByRole('button', { name: 'Stake 0.5 ETH' }));
  await screen.findByText(/^Your ETH is locked until 2026\/06\/05.* Leaving earlier costs 0.005 ETH\./);
  screen.getByRole('switch', { checked: false });
  await user.click((await sheetWith('Cancel')).getByRole('button', { name: 'Stake' }));
  await screen.findByText('0.9 ETH');
  await screen.findByText(/^Locked until 2026\/06\/05 \d\d:\d\d$/);

  // Nothing slides away here.
  act(loseSheets);
  await user.click(screen.getByRole('button', { name: 'Redeem' }));
  await user.click(await screen.findByRole('radio', { name: /^0.5 ETH/ }));
  await user.click(screen.getByRole('button', { name: 'Redeem 0.5 ETH' }));
  await screen.findByText(/Leaving now costs 0.005 ETH/);
  await user.click((await sheetWith('Keep it')).getByRole('button', { name: 'Redeem' }));
  await waitFor(() => expect(screen.queryByText('0.9 ETH')).toBeNull());
  expect(screen.getAllByText('0.4 ETH')).toHaveLength(2);
});
