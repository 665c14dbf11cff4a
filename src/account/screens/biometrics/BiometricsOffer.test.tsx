/*
 * Tests that the stored flags decide whether `BiometricsOffer` opens its dialog. The test mounts
 * the offer three times over the same `LocalStorage`: before the guide was seen, after it, and
 * after the offer was shown. The setup makes the user and the device eligible, so that nothing but
 * the flags can hold the dialog back.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { AccountAction } from '@/account/state/accountInfo';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import { StackCenterSheet } from '@/component/sheet/StackCenterSheet';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Constants } from '@/platform/build/constants';
import BiometricsOffer from './BiometricsOffer';

/** Storage key of the flag that the user has seen the guide. */
const guideSeenKey = LocalStorageKey.KEY_ACCOUNT_PAGE_GUIDE_SHOWED;
/**
 * Kept so that `afterEach` can restore it, as `beforeEach` overwrites the shared `Constants`.
 */
const { isIos } = Constants;
beforeEach(() => {
  // No server listens on this port.
  setDependenciesForTests('http://127.0.0.1:9');
  // All iPhones support biometric sign-in, but only some Android phones.
  Constants.isIos = true;
  // The offer needs a user id. Without one, it calls `onDone` before any dialog.
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(simulateBiometrics());
  // An expired sign-in would also make the user ineligible.
  vi.spyOn(AccountManager.shared, 'isRefreshExpired').mockReturnValue(false);
});
afterEach(() => {
  Constants.isIos = isIos;
  dispatch(AccountAction.signOut);
});

/**
 * `BiometricsOffer` renders nothing itself. `StackCenterSheet` has to be mounted beside it to show
 * the dialog that it presents.
 */
const start = () =>
  render(
    <>
      <BiometricsOffer onDone={() => {}} />
      <StackCenterSheet />
    </>,
  );
/** Waits until the offer has read this flag, because of which it doesn't appear. */
const waitForFlag = (key: string) => waitFor(() => expect(LocalStorage.get).toHaveBeenCalledWith(key));

test('offers biometric sign-in once, to users who have seen the guide of the account page', async () => {
  vi.spyOn(LocalStorage, 'get');
  const first = start();
  // Checking at once would prove nothing, as the dialog is also absent while the offer is still
  // loading.
  await waitForFlag(guideSeenKey);
  expect(screen.queryByRole('dialog')).toBeNull();
  first.unmount();

  LocalStorage.set(guideSeenKey, 'true');
  const second = start();
  // The flag that prevents a second offer is set when the dialog opens, so the third round doesn't
  // depend on which button is clicked here.
  await userEvent.click(await screen.findByRole('button', { name: 'Later' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  second.unmount();

  // The second round has already read the flag awaited below. Without clearing the recorded calls,
  // the wait would end before the third offer has read it.
  vi.mocked(LocalStorage.get).mockClear();
  start();
  // This flag is only read if the guide's flag is set, so the wait also shows that the offer got
  // past that condition.
  await waitForFlag(LocalStorageKey.KEY_BIOMETRICS_AUTH_PROMOTE_DIALOG_SHOWED);
  expect(screen.queryByRole('dialog')).toBeNull();
});
