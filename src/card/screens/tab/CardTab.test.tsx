/*
 * Tests the card tab inside a real navigation container, with responses from a table instead of a
 * server. `beforeEach` fills the table, replaces `Network.get` and signs in user 1. A test then
 * changes entries if needed, and calls `open` last, because the view requests its data once it is
 * rendered. Several tests unmount the view and open it again to see what was kept for the same
 * user or for another one.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { EMPTY, of, throwError } from 'rxjs';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { loadTexts } from '@/base/texts/loadTexts';
import { cleanPayCardMultiLocalStorage } from '@/card/storedCards';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queryClient } from '@/network/query/cache';
import { Network } from '@/network/request/Network';
import { userChange$ } from '@/network/user/userChange';
import { CardTab } from './CardTab';

/**
 * Builds a card as the service lists it. The tests recognise a card by the digits in
 * `card_number`.
 */
const cardOf = (card_id: string, card_type: string, card_number: string, status = 'ACTIVE') => ({
  card_id,
  card_type,
  status,
  is_owner: true,
  card_info: { card_number, holder_name: 'Mira Tides' },
});
/** Responses by path. Requests for other paths stay without a response. */
const responses: Record<string, unknown> = {};

// Runs once, as a subscription for each test would add up. The texts must be loaded because the
// tests search for English wording.
beforeAll(async () => {
  await loadTexts('card');
  // The app does this in `area.ts`.
  userChange$.subscribe(cleanPayCardMultiLocalStorage);
});
/**
 * Wrapped in `act`, so that React has handled the change of the user before the test goes on.
 * Signing in with another id is how the tests switch users.
 */
const signIn = (userId: string) =>
  act(() => {
    dispatch(AccountAction.signIn, { userId, apiKey: { exchange: '', key_id: userId, alias: '' } });
  });

beforeEach(() => {
  setDependenciesForTests('http://127.0.0.1:9');
  // Assigns each of these paths again, so a response that one test has replaced doesn't reach the
  // next.
  Object.assign(responses, {
    '/card/list': {
      list: [
        cardOf('1', 'NORMAL', '4417'),
        cardOf('2', 'FAMILY', '5512'),
        cardOf('3', 'VIP', '0808', 'BLOCKED'),
      ],
    },
    '/master_card/list': { list: [] },
    '/card/balance': { list: [{ card_id: '1', coin: 'USDT', free: '110.5', frozen: '37.05' }] },
    // The only one of these responses that is a bare list.
    '/share_card/balance': [],
    '/card/verify/batch_pending_count': { list: [{ card_id: '1', count: 2 }] },
  });
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    // Keeps what follows the host's name: a URL that ends in "straitsXHost/card/list" gives
    // "/card/list".
    const path = url.replace(/^.*straitsXHost/, '');
    // Checks for the key and not for the value, as tests use undefined as a faulty response. That
    // value is delivered, whereas an unlisted path completes without one.
    return path in responses ? (of(responses[path]) as never) : EMPTY;
  });
  // Comes after the mock, so that requests caused by signing in don't reach the network.
  signIn('1');
});

const Stack = createNativeStackNavigator();
// The card page is a screen of the earn tab, whose route is "ARBITRAGE".
const open = (params?: object) =>
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator>
        <Stack.Screen name="ARBITRAGE" component={CardTab} initialParams={params} />
        <Stack.Screen name="PayCardDetails">{() => null}</Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
  );

// The values come from the table: card 1 has 37.05 USDT frozen and two payments that wait. The VIP
// card is blocked, so it isn't the one to select.
test('selects an active card, and shows its balance and pending approvals', async () => {
  open();
  await screen.findByRole('img', { name: 'Visa card, •••• 4417' });
  await screen.findByText('37.05 USDT held by shops');
  await screen.findByRole('button', { name: 'Approvals, 2 payments wait for you' });
  fireEvent.click(screen.getByRole('button', { name: 'Details' }));
  await waitFor(() =>
    expect(navigationContainerRef.getCurrentRoute()).toMatchObject({
      name: 'PayCardDetails',
      params: { card_id: '1' },
    }),
  );
});

// Card 2 is the family card, and the list of shared balances is empty. The missing entry must
// appear as zero and not as a balance that is still loading.
test('shows 0 if the list of shared balances omits the card', async () => {
  open({ screen: 'CARD', card_type: 'FAMILY' });
  await screen.findByRole('img', { name: 'Family, •••• 5512' });
  expect(await screen.findByLabelText('0.00')).toBeTruthy();
});

test('restores the tab that the user selected last, but not for another user', async () => {
  const tab = (name: string) => screen.findByRole('tab', { name });
  // Looks the tab up again on each attempt, so it also works if the element has been replaced.
  const waitForSelectedTab = async (name: string) =>
    waitFor(async () => expect((await tab(name)).getAttribute('aria-selected')).toBe('true'));
  // Users 5 and 6 don't occur in the other tests, so no earlier selection can interfere.
  signIn('5');
  const firstView = open({ screen: 'CARD', card_type: 'FAMILY' });
  await waitForSelectedTab('Family');
  fireEvent.click(await tab('Mastercard'));
  await waitForSelectedTab('Mastercard');
  // In browsers, the address contains the tab for a reload.
  expect(navigationContainerRef.getCurrentRoute()?.params).toMatchObject({ card_type: 'MASTER' });
  firstView.unmount();
  // Opened without parameters, so the selected tab has to come from what was kept for the user.
  const secondView = open();
  await waitForSelectedTab('Mastercard');
  secondView.unmount();
  // User 6 hasn't selected a tab, so the first one must appear and not the Mastercard tab of user
  // 5.
  signIn('6');
  open();
  await waitForSelectedTab('Visa card');
});

test("a card blocked by its issuer can't be frozen or unfrozen, and offers no payments by phone", async () => {
  open({ screen: 'CARD', card_id: '3' });
  await screen.findByText(/issuer has blocked/);
  expect(screen.getByRole('button', { name: 'Freeze' }).getAttribute('aria-disabled')).toBe('true');
  // Waits for this section first. Otherwise the next line could pass merely because the page
  // hasn't been rendered yet.
  await screen.findByText('Payments');
  expect(screen.queryByText('Pay with your phone')).toBeNull();
});

// The missing status must block neither direction, so the page offers both actions at once.
test('a card with an unknown status can be frozen and unfrozen', async () => {
  responses['/card/list'] = { list: [{ ...cardOf('1', 'NORMAL', '4417'), status: undefined }] };
  open();
  const freeze = await screen.findByRole('button', { name: 'Freeze' });
  expect(freeze.getAttribute('aria-disabled')).not.toBe('true');
  // In the notice about the unknown status.
  expect(screen.getByText('Unfreeze')).toBeTruthy();
});

// The Visa card is in a list of its own, so the failed list must not disable its button.
test('a card can be frozen while the service of the other issuer does not respond', async () => {
  // A response without a list counts as an error.
  responses['/master_card/list'] = undefined;
  open();
  const freeze = await screen.findByRole('button', { name: 'Freeze' });
  expect(freeze.getAttribute('aria-disabled')).not.toBe('true');
});

// An empty list is a valid answer, unlike the missing one, so the offer must appear without a
// notice about old data.
test('users without a Visa card can order one although the Mastercards fail to load', async () => {
  Object.assign(responses, { '/card/list': { list: [] }, '/master_card/list': undefined });
  open();
  await screen.findByRole('button', { name: 'Order a card' });
  expect(screen.queryByText(/may be out of date/)).toBeNull();
});

// Has three stages: a view online that stores the cards, one offline for the same user, and one
// offline for another user.
test('shows stored cards while offline, but never to another user', async () => {
  const { unmount } = open();
  await screen.findByRole('img', { name: /4417/ });
  unmount();
  // From here on, each request fails at once, so cards can't come from the network.
  vi.spyOn(Network, 'get').mockReturnValue(throwError(() => ({ code: 1, message: 'no' })));
  // As after a restart: only the stored cards are left.
  queryClient.clear();
  const secondView = open();
  await screen.findByRole('img', { name: /4417/ });
  await screen.findByText(/may be out of date/);
  secondView.unmount();
  // The change of the user triggers `cleanPayCardMultiLocalStorage` through the subscription in
  // `beforeAll`.
  signIn('2');
  open();
  await screen.findByText("Your cards can't be loaded right now.");
  // Searches the whole storage, as hiding the cards on the page wouldn't be enough.
  expect(JSON.stringify(Object.entries(localStorage))).not.toContain('4417');
});
