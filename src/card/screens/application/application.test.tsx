/*
 * Runs the application pages against a sandbox server that is started anew for each test, with a
 * signed-in user whose identity data has loaded. The tests press buttons as a user would, while
 * `sandbox.simulate` changes what the server answers. Results are read from the screen, from the
 * navigation state and, for orders, from the server's list of cards. Changes to the server must
 * come before the step that depends on them, since the app keeps data it has already loaded.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { kycData, refreshKycData } from '@/account/kyc/kycSlice';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { changeCard } from '@/card/changeCard';
import { payCardApi } from '@/card/requests';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import PayCardCreateStepOne from './PayCardCreateStepOne';
import PayCardCreateStepTwo from './PayCardCreateStepTwo';
import PayCardVipEntrance from './PayCardVipEntrance';

let sandbox: Sandbox;
beforeEach(async () => {
  sandbox = await startSandbox();
  // Registered right after the start, so the sandbox is closed even if a later step of the setup
  // fails.
  onTestFinished(() => sandbox.close());
  // Remove cards stored by earlier tests.
  localStorage.clear();
  signInForTests(sandbox.origin, signedIn, {
    // The form fills in the contact details from these.
    accounts: [
      { account: 'demo@velkor.test', account_type: 'email', account_info_tag: 'master' },
      { account: '+353850000000', account_type: 'phone_number', account_info_tag: 'bind' },
    ],
  });
  refreshKycData({ origin: 'test' });
  // The refresh isn't awaitable here, so this polls the store. Without it, a page could open
  // before the name and the identity level are known.
  await vi.waitUntil(() => kycData.read() !== null);
});

/**
 * The first two are stubs that render only a text. They give navigation a target, and 'Who are
 * you?' shows that a guest has reached the sign-in page.
 */
const pages = {
  main: () => 'Home',
  PreSignInPage: () => 'Who are you?',
  PayCardCreateStepOne,
  PayCardCreateStepTwo,
  PayCardVipEntrance,
};
const applicant = {
  cardholder_first_name: 'Ada',
  cardholder_surname: 'Lovelace',
  contact_number: '+353850000000',
  email: 'demo@velkor.test',
  birth_date: '1990/01/31',
  region: 'IE',
  city: 'Dublin',
  street: 'Grafton Street',
  house_number: '12',
  post_code: 'D02X285',
};
/**
 * Undefined while there is no navigation state, which `waitFor` treats as a mismatch and tries
 * again.
 */
const routeCount = () => navigationContainerRef.getRootState()?.routes.length;
/**
 * Calls the request itself instead of going through a query hook, so the test compares the
 * server's cards and not what a page has loaded.
 */
const cardsOf = (issuer: 'VISA' | 'MASTER') => firstValueFrom(payCardApi.getCards(issuer).queryFn());

test('orders a card once despite a lost response, and removes the form from the history', async () => {
  const cardsBefore = await cardsOf('MASTER');
  const user = await openPageForTests(pages, 'PayCardCreateStepOne', { card_type: 'MASTER' });
  await user.click(await screen.findByRole('button', { name: 'Check the details' }));
  // City, street, house number and postal code.
  expect(await screen.findAllByText('Please fill this in')).toHaveLength(4);

  // The name is filled in from the identity verification.
  const fields = {
    City: 'Dublin',
    Street: 'Grafton Street',
    'House number': '12',
    'Postal code': 'D02 X285',
  };
  for (const [name, text] of Object.entries(fields))
    await user.type(screen.getByRole('textbox', { name }), text);
  // Typing must clear the messages by itself, before the button is pressed again.
  expect(screen.queryByRole('alert')).toBeNull();

  // The app asks before it leaves a form with input.
  await user.click(screen.getByRole('button', { name: 'Back' }));
  await user.click(await screen.findByRole('button', { name: 'Stay' }));
  await user.click(screen.getByRole('button', { name: 'Check the details' }));
  // The space typed in 'D02 X285' is gone on the next page. This also shows that the input
  // survived the question about leaving.
  await screen.findByText('D02X285');

  // The fault happens once, so a second request would get through. If the app simply sent the
  // order again, the count below would reveal the extra card.
  await sandbox.simulate('faults', {
    path: '/straitsXHost/master_card/create',
    kind: 'lostResponse',
    times: 1,
  });
  await user.click(await screen.findByRole('button', { name: 'Order this card' }));
  await waitFor(() => expect(routeCount()).toBe(1));
  const [card, ...others] = await cardsOf('MASTER');
  // Exactly one card was added: with two cards before, there are now three, and `others` holds
  // two. This relies on the new card being first in the list.
  expect(others).toHaveLength(cardsBefore.length);
  expect(card?.card_info.holder_name).toBe('ADA LOVELACE');
  // The outer `params` belong to `main`, the inner ones to the tab inside it. `toMatchObject`
  // ignores the name of the tab, which is left out here.
  const opened = { params: { screen: 'CARD', card_id: card?.card_id } };
  expect(navigationContainerRef.getCurrentRoute()).toMatchObject({ name: 'main', params: opened });
});

test('explains a rejection, and can send the application again', async () => {
  // Opens the second step directly with a complete applicant, so the form isn't needed.
  const user = await openPageForTests(pages, 'PayCardCreateStepTwo', { card_type: 'NORMAL', applicant });
  // The app has loaded level 2 before, so only the server rejects the application.
  await sandbox.simulate('wallet/state', { kyc_level: 1 });
  await user.click(await screen.findByRole('button', { name: 'Order this card' }));
  await screen.findByText(/^Your identity has not been checked/);
  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  // Pressed on the same page, so the rejection must have left the applicant's details and the
  // button usable.
  await user.click(screen.getByRole('button', { name: 'Order this card' }));
  await waitFor(() => expect(routeCount()).toBe(1));
});

// Plain objects inherit `toString`, so a bare lookup by card type would find a function for it. It
// has to be treated as unknown and end at the Visa card.
test.each([
  ['MASTER', 'Mastercard'],
  ['VIP', 'VIP'],
  // An invalid type, as an address could contain.
  ['toString', 'Visa card'],
])('after a reload, the form for the card type %s shows the image "%s"', async (card_type, name) => {
  // Without `applicant`, which a reload discards.
  const user = await openPageForTests(pages, 'PayCardCreateStepTwo', { card_type } as never);
  await user.click(await screen.findByRole('button', { name: 'Enter them again' }));
  expect(await screen.findByRole('img', { name })).toBeTruthy();
});

/** The empty `onOutcome` suppresses the usual message. */
const orderVip = () => changeCard('order', { card_type: 'VIP', applicant }, { onOutcome: () => {} });
const withdrawInvitation = () => sandbox.simulate('user/white_lists', { pay_card_vip_white_list: false });

// The cases follow the order of the conditions in `check`. The first one breaks two of them,
// ownership and invitation, and so proves that ownership is tested first.
test.each<[who: string, prepare: () => unknown, expectedText: string | RegExp]>([
  // The existing card is the reason, even if the user is no longer invited.
  ['users who already have one', () => orderVip().then(withdrawInvitation), 'You already have a VIP card.'],
  ['users who are not invited', withdrawInvitation, /^The VIP card is for invited users/],
  [
    'users who are not verified',
    async () => {
      await sandbox.simulate('wallet/state', { kyc_level: 1 });
      refreshKycData({ origin: 'test' });
      // Waiting for a value other than null wouldn't do, because the store still holds the level
      // loaded during the setup.
      await vi.waitUntil(() => Number(kycData.read()?.kycLevel) === 1);
    },
    /^This needs identity level 2/,
  ],
  [
    'guests',
    () => signInForTests(sandbox.origin, {}, { userId: undefined, apiKey: undefined }),
    'Who are you?',
  ],
])('explains to %s why a VIP card is not available', async (_, prepare, expectedText) => {
  // Some preparations return a promise and others don't; `await` accepts both, and `void` drops
  // the result.
  await act(async () => void (await prepare()));
  const user = await openPageForTests(pages, 'PayCardVipEntrance');
  const button = await screen.findByRole('button', { name: 'Order the VIP card' });
  // The button is disabled until `check` exists, and a press before that would have no effect.
  await waitFor(() => expect(button).toHaveProperty('disabled', false));
  await user.click(button);
  await screen.findByText(expectedText);
});
