import { act, screen } from '@testing-library/react';
import { firstValueFrom, from } from 'rxjs';
import { beforeAll, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { sharedBot } from '@/bot/share/sharedBot';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queries } from '@/network/query/queries';
import SharedBot from './SharedBot';

const sandbox = exchangeForTests();
const shareId = 'leader4';
beforeAll(() => SymbolDataProvider.init());
const pages = {
  Home: () => 'Home',
  SharedBot,
  CreateBotDetails: () => 'The form',
  PreSignUpPage: () => 'Sign up here',
};
const apiKey = { exchange: '', key_id: '', alias: '' };

test.each([
  ['finds the form', false, true, 'The form'],
  ['is told that it is not for them', true, true, /^Only people whom .Juno Rise. has invited/],
  ['finds the shared bot again without an account', false, false, 'Start the same bot'],
])('a guest who comes back from the sign-up %s', async (_, isInviteOnly, hasSignedUp, found) => {
  const { parseOrder } = await firstValueFrom(from(sharedBot(shareId).ask()));
  await sandbox.turn('bots/invite-only', { hm_order_id: parseOrder?.id, isInviteOnly });
  await queries.drop(['inviteOnly']);
  dispatch(AccountAction.signOut);
  const user = await openPageForTests(pages, 'SharedBot', { shareId });
  await user.click(await screen.findByRole('button', { name: 'Start the same bot' }));
  await screen.findByText('Sign up here');
  if (hasSignedUp) act(() => void dispatch(AccountAction.signIn, { userId: '10000001', apiKey }));
  act(() => goBack());
  expect(await screen.findByText(found)).toBeTruthy();
  await vi.waitFor(() =>
    expect(navigationContainerRef.getCurrentRoute()?.name).toBe(
      found === 'The form' ? 'CreateBotDetails' : 'SharedBot',
    ),
  );
});

test('a shared bot that can’t be read says why, and is asked for again', async () => {
  await queries.drop(['sharedBot']);
  await sandbox.turn('faults', {
    path: '/TRADE_HOST/orders/order_share/',
    kind: 'errorCode',
    code: 40011,
    times: 1,
  });
  const user = await openPageForTests(pages, 'SharedBot', { shareId });
  const again = await screen.findByRole('button', { name: 'Try again' });
  expect(screen.getByText(/Code: 40011$/)).toBeTruthy();
  await user.click(again);
  await screen.findByRole('button', { name: 'Start the same bot' });
});
