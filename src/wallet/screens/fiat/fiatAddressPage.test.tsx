/*
 * Checks what happens to a name that changes elsewhere while the address form is open. The test
 * writes an address through the service, opens the page, edits it, then writes another name
 * through the service in the role of a second device. The first save must keep that name and show
 * it in the form, and the second save, with the name typed again, must replace it.
 */
import { screen } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { refreshKycData } from '@/account/kyc/kycSlice';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { getCardAddressStatus, saveBillingAddress } from '@/wallet/cardPurchase/cardService';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import FiatAddressPage from './FiatAddressPage';

test('shows the name that another device has changed, before it is replaced', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  await sandbox.simulate('wallet/state', { kyc_level: 2 });
  signInForTests(sandbox.origin, signedIn);
  // Loads the country of the user's identity verification, which the form fills in.
  refreshKycData({ origin: 'test' });
  const address = { country: 'IE', city: 'Dublin', address: '1 Main Street', postal_code: 'D01' };
  // Sends the complete address, with only the first name varying.
  const saveName = (firstname: string) =>
    firstValueFrom(saveBillingAddress({ ...address, firstname, lastname: 'Smith' }));
  // Asks the service instead of the form, so it tells what was stored and not what is displayed.
  const savedName = async () => (await firstValueFrom(getCardAddressStatus())).firstname;
  await saveName('Anna');

  const user = await openPageForTests({ Home: () => 'Home', FiatAddressPage }, 'FiatAddressPage', {
    owner: 'card',
  });
  const field = (name: string) => screen.findByRole<HTMLInputElement>('textbox', { name });
  // Typing adds to the text in a field, so without clearing, "Ann" typed into "Anna" would give
  // "AnnaAnn".
  const fill = async (name: string, text: string) => {
    await user.clear(await field(name));
    await user.type(await field(name), text);
  };
  const save = async () => user.click(await screen.findByRole('button', { name: 'Save' }));
  await fill('First name', 'Ann');
  await fill('City', 'Cork');
  await fill('Street and number', '2 Main Street');
  await fill('Postal code', 'T12');
  // Another device changes the name after this one has loaded it.
  await saveName('Hannah');
  await save();
  // Saving takes a while, hence the polling. The new name in the field shows that the page has
  // handled the conflict, so the stored name can be read next.
  await expect.poll(async () => (await field('First name')).value).toBe('Hannah');
  expect(await savedName()).toBe('Hannah');
  // The typed address stays.
  expect((await field('City')).value).toBe('Cork');
  // By now the form has shown "Hannah", so the same typed name counts as a deliberate replacement.
  await fill('First name', 'Ann');
  await save();
  await expect.poll(savedName).toBe('Ann');
});
