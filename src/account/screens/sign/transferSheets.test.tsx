/*
 * Opens the sheet for a moved account and taps its download button while the system refuses to
 * open the address.
 */
import { screen } from '@testing-library/react';
import { Linking } from 'react-native';
import { expect, onTestFinished, test, vi } from 'vitest';
import { openPageForTests } from '@/account/views/openPageForTests';
import { $st } from '@/base/texts/translate';
import { Constants } from '@/platform/build/constants';
import { showAccountMoved } from './transferSheets';

test('shows an error if the download page of the other edition cannot be opened', async () => {
  const { velkor_US_URL } = Constants;
  // `Constants` is one object shared by whatever imports it, so the old address is put back
  // whether the test passes or fails.
  onTestFinished(() => void Object.assign(Constants, { velkor_US_URL }));
  Constants.velkor_US_URL = 'https://us.velkor.test';
  // The message of this rejection is the very text that must appear on the screen below.
  const openUrl = vi.spyOn(Linking, 'openURL').mockRejectedValue(new Error('No browser'));
  const user = await openPageForTests({ Home: () => 'Home' }, 'Home');
  showAccountMoved($st);
  await user.click(await screen.findByRole('button', { name: 'Get the app' }));
  expect(await screen.findByText('No browser')).toBeTruthy();
  // The path is added by the branch for builds where `isDunra` is false.
  expect(openUrl).toHaveBeenCalledWith('https://us.velkor.test/en-US/download');
});
