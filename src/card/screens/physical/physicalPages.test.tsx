/*
 * Tests the pages for the delivery and the PIN, mostly by operating them through their visible
 * names like a user. `cardForTests` prepares a card and a sandbox that answers the requests, so
 * results can be read back with `payCardApi`. The test of the lost order works without a page and
 * calls `changeCard` directly. Where a test needs a special answer, it replaces a single function
 * with a spy before it opens the page.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { cardForTests, findEnabledButton } from '@/card/cardForTests';
import { changeCard } from '@/card/changeCard';
import { payCardApi } from '@/card/requests';
import { toDelivery } from '@/card/terms';
import * as secrets from '@/card/verification/secrets';
import { OutdatedError } from '@/change/checks';
import * as searches from '@/change/recovery/search';
import { queryClient } from '@/network/query/cache';
import { queries } from '@/network/query/queries';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import { hosts } from '@/network/request/requests';
import * as platform from '@/platform/build/isSandboxed';
import PayCardPin from './PayCardPin';
import PhysicalCardSteps from './PhysicalCardSteps';

/**
 * The keys are the names of the routes, so `PhysicalCardSteps` can navigate to `PayCardPin` as in
 * the app.
 */
const pages = { main: () => 'Home', PhysicalCardSteps, PayCardPin };
/**
 * Also finds disabled buttons. Use `findEnabledButton` where a press has to wait until a change
 * has ended.
 */
const button = (name: string) => screen.findByRole('button', { name });

// Follows the whole path: the form with an empty field, the saved address, the confirmation and
// the new status.
test('sends a card to the address that the user has entered and confirmed', async () => {
  const { card_id } = await cardForTests();
  const user = await openPageForTests(pages, 'PhysicalCardSteps', { card_id });
  await user.click(await button('Change the address'));
  const city = screen.getByRole('textbox', { name: 'City' });
  await user.clear(city);
  // The city is empty at this point, so the form has to show a message instead of saving.
  await user.click(await button('Save address'));
  await screen.findByText('Please fill this in');
  await user.type(city, 'Cork');
  // A late response doesn't change the entered text.
  await act(() => queries.refresh(payCardApi.getPhysicalCardList(card_id).key));
  // The form closes only after the data has been loaded again, so the button in the next line
  // takes a moment to appear.
  await user.click(await findEnabledButton('Save address'));
  await user.click(await findEnabledButton('Send my card'));
  // The address has line breaks in the dialog. Testing Library collapses them to spaces before it
  // compares, so "Cork" and "Ireland" match as neighbours.
  await screen.findByText(/Cork Ireland .*can't be changed/);
  await user.click(await button('Send it'));
  await findEnabledButton('My card has arrived');
  // Calls the request itself instead of reading the cache, so this checks what was stored and not
  // just the status that the page has set locally.
  const [delivery] = await firstValueFrom(payCardApi.getPhysicalCardList(card_id).queryFn());
  expect(delivery).toMatchObject({ logistics_status: 'WAIT_RECEIVE', city: 'Cork', region: 'IE' });
});

// After the lost order, the status alone would look like success, because the other device's order
// has set it to WAIT_RECEIVE. Only the address shows that it was a different order.
test('a lost order does not count as done if another device has ordered the card to another address', async () => {
  const { card_id, sandbox } = await cardForTests();
  const card = { card_id, issuer: 'VISA' } as const;
  const load = async () => (await firstValueFrom(payCardApi.getPhysicalCardList(card_id).queryFn()))[0];
  const displayed = (await load()) ?? toDelivery({});
  // Removes the status, as the rest is sent as an address below.
  const { logistics_status: _, ...address } = displayed;
  const order = () =>
    changeCard('changeDelivery', { card, action: 'SUBMIT', displayed }, { onOutcome: () => {} });
  // The request doesn't arrive, and the search for its result times out.
  await sandbox.simulate('faults', {
    path: '/straitsXHost/card/physical/change_state',
    kind: 'drop',
    times: 1,
  });
  // Applies to one call only, so the second order uses the real search.
  vi.spyOn(searches, 'searchUntilFound').mockResolvedValueOnce(undefined);
  expect(await order()).toMatchObject({ status: 'unknown' });
  // Plays the other device: it sends requests directly, without the checks of `changeCard`.
  const send = (path: string, data: object) =>
    firstValueFrom(
      Network.post({
        url: `${hosts().straitsXHost}/card/physical/${path}`,
        data: { card_id, ...data },
        authType: AuthType.Access,
        once: true,
      }),
    );
  await send('logistic_upsert', { ...address, city: 'Galway' });
  await send('change_state', { action: 'SUBMIT' });
  // `displayed` still holds the address from before the change to Galway, so the order no longer
  // fits what is stored.
  expect(await order()).toMatchObject({ status: 'rejected', error: new OutdatedError() });
  // The rejected order must not have replaced the other device's address.
  expect(await load()).toMatchObject({ logistics_status: 'WAIT_RECEIVE', city: 'Galway' });
});

// Also covers the way back: the status that `onChanged` has set must still be there when the user
// returns from the PIN page.
test('opens the PIN page after the arrival, and offers only a change of the PIN afterwards', async () => {
  const { card_id } = await cardForTests();
  const [displayed = toDelivery({})] = await firstValueFrom(
    payCardApi.getPhysicalCardList(card_id).queryFn(),
  );
  // Confirms the address, so that the card is on its way.
  const choice = { card: { card_id, issuer: 'VISA' }, action: 'SUBMIT', displayed } as const;
  // Must be accepted before the page opens, as the page offers the button for the arrival only in
  // the status WAIT_RECEIVE.
  expect(await changeCard('changeDelivery', choice, { onOutcome: () => {} })).toMatchObject({
    status: 'accepted',
  });
  const user = await openPageForTests(pages, 'PhysicalCardSteps', { card_id });
  await user.click(await findEnabledButton('My card has arrived'));
  await user.click(await button('I have it'));
  // This button belongs to `PayCardPin`, so finding it proves that the page has opened by itself.
  await button('Choose the PIN');
  act(() => navigationContainerRef.goBack());
  await button('Set or change the PIN');
  // The steps of the delivery are gone.
  expect(screen.queryByRole('listitem', { current: 'step' })).toBeNull();
});

// With an empty list, `latestDelivery` makes up a record with the status INIT. The unknown status
// passes through `toDelivery` first. Both must lead to the form for the address.
test.each([
  ['without a delivery record', []],
  ['with an unknown delivery status', [{ logistics_status: 'TO_BE_SENT' }]],
])('a physical card can be ordered %s', async (_, records) => {
  const { card_id } = await cardForTests();
  // Read before the function is replaced, so that the mock keeps the real key.
  const { key } = payCardApi.getPhysicalCardList(card_id);
  const deliveries = records.map((record) => toDelivery({ card_id, ...record }));
  vi.spyOn(payCardApi, 'getPhysicalCardList').mockReturnValue({ key, queryFn: () => of(deliveries) });
  const user = await openPageForTests(pages, 'PhysicalCardSteps', { card_id });
  await user.click(await findEnabledButton('Complete the address'));
  expect(await button('Save address')).toBeTruthy();
});

// The request itself succeeds here, so only the check of the scheme can cause the error.
test('does not open the PIN page over an unencrypted connection', async () => {
  const { card_id } = await cardForTests();
  vi.spyOn(secrets, 'requestPinPage').mockReturnValue(of({ url: 'http://issuer.test/pin' }));
  // Only the sandbox may use unencrypted connections.
  vi.spyOn(platform, 'isSandboxed').mockReturnValue(false);
  const user = await openPageForTests(pages, 'PayCardPin', { card_id });
  await user.click(await findEnabledButton('Choose the PIN'));
  await screen.findByText(/^The issuer's page can't be opened/);
  // The web view is an iframe in the browser, so its absence means that no page was opened.
  expect(document.querySelector('iframe')).toBeNull();
});

test("keeps the address of the issuer's page only while the page is visible", async () => {
  const { card_id } = await cardForTests();
  const pinPageUrl = 'https://issuer.test/pin?pin_token=once';
  const requestPinPageMock = vi
    .spyOn(secrets, 'requestPinPage')
    // An address that would run a script is rejected.
    .mockReturnValue(of({ url: 'javascript:alert(1)' }));
  const user = await openPageForTests(pages, 'PayCardPin', { card_id });
  await user.click(await findEnabledButton('Choose the PIN'));
  await screen.findByText(/^The issuer's page can't be opened/);
  expect(document.querySelector('iframe')).toBeNull();

  // Tries again on the same page, which must still work after the failed attempt.
  requestPinPageMock.mockReturnValue(of({ url: pinPageUrl }));
  await user.click(await findEnabledButton('Choose the PIN'));
  await waitFor(() => expect(document.querySelector('iframe')?.src).toBe(pinPageUrl));
  const cachedQueries = queryClient.getQueryCache().getAll();
  // Places that outlast the page or can be read elsewhere: the navigation state, the cached
  // responses, the local storage and the browser's address.
  const storedData = [
    navigationContainerRef.getRootState(),
    cachedQueries.map(({ state }) => state.data),
    Object.entries(localStorage),
    location.href,
  ];
  expect(JSON.stringify(storedData)).not.toContain('pin_token');
  await user.click(await button('Back to the card'));
  // The web view must disappear together with the address after the user has confirmed.
  await waitFor(() => expect(document.querySelector('iframe')).toBeNull());
});
