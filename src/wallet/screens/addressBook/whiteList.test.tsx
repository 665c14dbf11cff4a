/*
 * Tests that the whitelist page reloads the address book although the request to change the switch
 * has failed. The test goes through the switch and its sheet, and only the request itself is
 * mocked.
 */
import { screen, waitFor } from '@testing-library/react';
import { throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import * as addressBook from '@/wallet/addressBook/addressBook';
import { WhiteAddressBookPage } from './WhiteAddressBookPage';

exchangeForTests();

test('reloads the whitelist after a lost response', async () => {
  const refresh = vi.spyOn(addressBook, 'refreshAddressBook');
  vi.spyOn(addressBook, 'setWhiteListOn').mockReturnValue(
    throwError(() => ({ code: 'ECONNABORTED', isUnknown: true })),
  );
  const user = await openPageForTests({ Home: () => 'Home', WhiteAddressBookPage }, 'WhiteAddressBookPage');
  const whitelistSwitch = await screen.findByRole('switch');
  // The switch is disabled until the address book has loaded, and a click before that wouldn't
  // open the sheet.
  await waitFor(() => expect(whitelistSwitch).toHaveProperty('disabled', false));
  await user.click(whitelistSwitch);
  const buttons = await screen.findAllByRole('button');
  // The last button confirms the change.
  await user.click(buttons.at(-1)!);
  // Expects exactly one reload, since an error and a completion share the same final step.
  await waitFor(() => expect(refresh).toHaveBeenCalledOnce());
});
