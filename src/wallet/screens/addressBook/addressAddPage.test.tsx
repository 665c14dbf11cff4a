/*
 * Tests the form for new addresses through its visible fields, tabs and buttons. The tests share
 * one sandbox server and one signed-in user, set up before the first test. Where a test needs a
 * certain result, the requests that save an entry or look up a user's deposit address are replaced
 * by mocks that answer at once.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, throwError } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import * as addressBook from '@/wallet/addressBook/addressBook';
import * as depositAddresses from '@/wallet/addressBook/getUserDepositAddress';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import AddressAddPage from './AddressAddPage';

let sandbox: Sandbox;
// The sandbox has to be started first, because the sign-in needs its origin.
beforeAll(async () => {
  sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
});
afterAll(() => sandbox.close());

test('fills the form from the parameters, and removes the address from the history of the browser', async () => {
  const params = {
    coin: 'USDT',
    currency: 'USDT_TRC20',
    address: 'TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT',
    memo: '7',
  };
  await openPageForTests({ Home: () => 'Home', AddressAddPage }, 'AddressAddPage', params);
  expect(screen.getByRole('textbox', { name: 'Address' })).toHaveProperty('value', params.address);
  // Searches the entire navigation state as text, so the address may not remain in the parameters
  // of any route. The field was checked before and had its value, so the form doesn't depend on
  // the parameters staying there.
  expect(JSON.stringify(navigationContainerRef.getRootState())).not.toContain(params.address);
});

/** A deposit address, whose `tag` is the memo. In the address book, `tag` is the name of the address. */
const account = {
  address: `T${'b'.repeat(33)}`,
  tag: '8',
  uid: undefined,
  nickname: undefined,
  head_path: undefined,
};

// Saves twice from the same page: first the address from the parameters, then a user given by UID.
test('saves an address and an internal account in their own formats', async () => {
  // The mocked request emits no result, so the page stays open for the second address.
  const save = vi.spyOn(addressBook, 'createAddAddressData').mockReturnValue(of());
  vi.spyOn(depositAddresses, 'getUserDepositAddress').mockReturnValue(of(account));
  const params = { coin: 'USDT', currency: 'USDT_TRC20', address: 'TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT' };
  await openPageForTests({ Home: () => 'Home', AddressAddPage }, 'AddressAddPage', params);
  // Waits for the button to be enabled, as a click on a disabled button does nothing. The part for
  // chain addresses isn't complete while its rules are loading.
  const press = async () => {
    const button = await screen.findByRole('button', { name: 'Save' });
    await waitFor(() => expect(button).toHaveProperty('disabled', false));
    await userEvent.click(button);
  };
  await userEvent.type(screen.getByRole('textbox', { name: 'Name of this address' }), 'Home');
  await press();
  await userEvent.click(screen.getByRole('tab', { name: 'Velkor user' }));
  // No remark is entered, since a UID alone completes this part of the form. An address on a chain
  // needs a name as well.
  await userEvent.type(screen.getByRole('textbox', { name: 'UID of the receiver' }), '10000002');
  await press();
  await waitFor(() => expect(save).toHaveBeenCalledTimes(2));
  const coin = { coinName: 'USDT', isTrusted: false };
  // `toMatchObject` ignores further properties of a request, but the number of calls has to match.
  // The first memo is empty because the parameters contain none. The second is "8", the `tag` of
  // the deposit account, while the saved `tag` is a label that contains the UID.
  expect(save.mock.calls).toMatchObject([
    [{ ...coin, currency: params.currency, address: params.address, tag: 'Home', memo: '' }],
    [{ ...coin, address: account.address, tag: expect.stringContaining('10000002'), memo: account.tag }],
  ]);
});

test('shows errors at their fields until the user types on', async () => {
  // Has no mocked result, so the spy records the calls and the real reload still runs.
  const refresh = vi.spyOn(addressBook, 'refreshAddressBook');
  // -3012: the address is already saved.
  vi.spyOn(addressBook, 'createAddAddressData').mockReturnValue(throwError(() => ({ code: -3012 })));
  // The server returns no address for an unknown UID.
  vi.spyOn(depositAddresses, 'getUserDepositAddress').mockReturnValue(of({ ...account, address: undefined }));
  const params = { coin: 'USDT', currency: 'USDT_TRC20', address: 'TNXd4YC1QahapTWMfq3CdWshtXC7in5kKT' };
  await openPageForTests({ Home: () => 'Home', AddressAddPage }, 'AddressAddPage', params);
  const save = async () => userEvent.click(await screen.findByRole('button', { name: 'Save' }));
  // Returns the text of the attribute, not a boolean, so it has to be compared with "true".
  const isWrong = (name: string) => screen.getByRole('textbox', { name }).getAttribute('aria-invalid');
  await userEvent.type(screen.getByRole('textbox', { name: 'Name of this address' }), 'Home');
  await save();
  await screen.findByText('This address is in your address book already.');
  // The list is reloaded after errors, too: after a lost response, it shows whether the address was saved.
  expect(refresh).toHaveBeenCalled();
  // The error belongs to the address, so that field has to be marked, and not only a text shown
  // somewhere on the page.
  expect(isWrong('Address')).toBe('true');

  await userEvent.click(screen.getByRole('tab', { name: 'Velkor user' }));
  await userEvent.type(screen.getByRole('textbox', { name: 'UID of the receiver' }), '1');
  await save();
  // An account without an address makes `findDestination` emit `undefined`, which the form reports
  // as an unknown UID.
  await screen.findByText('No user has this UID');
  // Changes the UID from "1" to "10". The edit alone has to remove the error, without another
  // attempt to save.
  await userEvent.type(screen.getByRole('textbox', { name: 'UID of the receiver' }), '0');
  expect(screen.queryByRole('alert')).toBeNull();
});
