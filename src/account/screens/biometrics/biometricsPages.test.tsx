/*
 * Runs the page that binds a device key, the error pages of a failed check and the second-factor
 * dialog against a simulated key store. Tests choose the platform by overwriting fields of the
 * shared `Constants` object, which has to happen before the page or dialog under test is opened.
 * Pages open on top of `main`, so the name of the current route shows whether a page has closed
 * itself. Navigation and dialogs settle asynchronously, hence the many `waitFor` and `findBy`
 * calls.
 */
import { CommonActions } from '@react-navigation/native';
import { act, render, screen, waitFor } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { OtpState } from '@/account/client/OtpState';
import { BiometryUtils } from '@/account/deviceKeys/BiometryUtils';
import { simulateBiometrics } from '@/account/deviceKeys/simulateBiometricsForTests';
import { AccountAction } from '@/account/state/accountInfo';
import { BindAccountTutorialScene } from '@/account/state/useBioBindData';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { $st } from '@/base/texts/translate';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Constants } from '@/platform/build/constants';
import BiometricsAuthFailPage from './BiometricsAuthFailPage';
import BiometricsAuthPage from './BiometricsAuthPage';
import { ensureDeviceKey } from './deviceKey';
import * as keySessions from './keySessions';
import PasscodeAuthFailPage from './PasscodeAuthFailPage';
import { showBiometricsFactorAuthWarning } from './showBiometricsFactorAuthWarning';

/**
 * Copied when the module loads, before a test overwrites them, so that `afterEach` can put the
 * real values back.
 */
const { isIos, isAndroid, brand, os_api, isDunra } = Constants;
/**
 * The first row of the table below has the same brand and level, so this device shows the
 * fingerprint switch.
 */
const androidDevice = { isAndroid: true, brand: 'Xiaomi', os_api: 30 as typeof os_api };
beforeEach(() => {
  // No server listens on this port.
  setDependenciesForTests('http://127.0.0.1:9');
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  // A new store for each test, so a key created in one doesn't exist in the next. Within a test,
  // all calls get the same object and therefore share its state.
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(simulateBiometrics());
});
afterEach(() => {
  Object.assign(Constants, { isIos, isAndroid, brand, os_api, isDunra });
  dispatch(AccountAction.signOut);
});

const Home = () => 'Home';
const pages = {
  main: Home,
  BiometricsAuth: BiometricsAuthPage,
  BiometricsAuthFailPage,
  PasscodeAuthFailPage,
};
const open = (name: keyof typeof pages, params?: object) => openPageForTests(pages, name, params);

// From API level 30 on, brands with safe sensors offer fingerprints, and others the passcode. Levels 28 and 29 offer fingerprints
// for all brands, older ones nothing.
test.each([
  ['Xiaomi', 30, ['Use Fingerprint']],
  ['Xiaomi', 29, ['Use Fingerprint']],
  ['Other', 31, ["Use this device's passcode"]],
  ['Xiaomi', 27, []],
])('a device of %s with API level %i offers %o', async (name, level, labels) => {
  Object.assign(Constants, { ...androidDevice, brand: name, os_api: level });
  await open('BiometricsAuth');
  // `queryAllByRole` returns an empty array where `getAllByRole` would throw, which the row with
  // level 27 needs.
  const switches = screen.queryAllByRole('switch').map((element) => element.getAttribute('aria-label'));
  expect(switches).toEqual(labels);
});

test('reports that the device is not bound if the user leaves without using the switch', async () => {
  Object.assign(Constants, androidDevice);
  const onDismiss = vi.fn();
  await open('BiometricsAuth', { onDismiss });
  // Leaves through the global navigation, without touching the switch, so only the closing of the
  // page can trigger the callback.
  await act(async () => navigationContainerRef.goBack());
  await waitFor(() => expect(onDismiss).toHaveBeenCalledExactlyOnceWith(false));
});

test('notifies the waiting page before it becomes visible again', async () => {
  Object.assign(Constants, androidDevice);
  // `of({})` emits at once and completes, so binding succeeds without a server or a verification
  // page.
  vi.spyOn(keySessions, 'bindDeviceKey').mockReturnValue(of({}) as never);
  const calls: unknown[] = [];
  // Records the route at the moment of the call. Checking only afterwards couldn't tell whether
  // the callback ran before or after the page closed.
  const onDismiss = (hasBound: boolean) =>
    calls.push([hasBound, navigationContainerRef.getCurrentRoute()?.name]);
  const user = await open('BiometricsAuth', { fromPage: 'main', onDismiss });
  await user.click(screen.getByRole('switch'));
  await waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe('main'));
  expect(calls).toEqual([[true, 'BiometricsAuth']]);
});

test('creates the device key once, and again if its public half is lost', async () => {
  // The same object that `ensureDeviceKey` gets, so what is saved through it below is what the
  // function reads next.
  const keys = BiometryUtils.getBiometrics();
  const first = await ensureDeviceKey();
  expect(first).toBeTruthy();
  // The second call finds the stored public key and returns it before it reaches `createKeys`.
  expect(await ensureDeviceKey()).toBe(first);
  await keys.saveBiometricKey('');
  expect(await ensureDeviceKey()).not.toBe(first);
});

// A retry closes the error page first, unless a key is being bound.
test.each([
  ['BiometricsAuthFailPage', 'biometricsAuthFunc', { isBindBiometricsAuth: false }, 'main'],
  ['BiometricsAuthFailPage', 'biometricsAuthFunc', { isBindBiometricsAuth: true }, 'BiometricsAuthFailPage'],
  ['PasscodeAuthFailPage', 'passcodeAuthFunc', { targetAction: 'trelm_swap' }, 'main'],
  [
    'PasscodeAuthFailPage',
    'passcodeAuthFunc',
    { targetAction: 'bind_biometric_keys' },
    'PasscodeAuthFailPage',
  ],
] as const)(
  '%s repeats the check and opens the expected page, with %s and %o',
  async (page, name, params, expectedPage) => {
    const retry = vi.fn();
    // The two pages read their retry function from differently named parameters, so the name comes
    // from the table.
    const user = await open(page, { ...params, [name]: retry });
    await user.click(screen.getByRole('button', { name: 'Try again' }));
    expect(retry).toHaveBeenCalledOnce();
    // In the third row, `trelm_swap` isn't the binding action, so the page counts on a
    // verification page below and closes: `main` is left. In the fourth row it is, and the error
    // page stays.
    await waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe(expectedPage));
  },
);

// `main` stands for the code page, from which the error page was opened.
test('the error page cancels the verification if possible, and otherwise returns to the code page', async () => {
  const cancelFunc = vi.fn();
  const user = await open('BiometricsAuthFailPage', { biometricsAuthFunc: vi.fn(), cancelFunc });
  await user.click(screen.getByRole('button', { name: 'Cancel' }));
  expect(cancelFunc).toHaveBeenCalledOnce();
  // Opens the error page a second time, now without `cancelFunc`, which gives the button its other
  // label.
  await act(async () =>
    navigationContainerRef.dispatch(
      CommonActions.navigate('BiometricsAuthFailPage', { biometricsAuthFunc: vi.fn() }),
    ),
  );
  await user.click(await screen.findByRole('button', { name: 'Confirm in another way' }));
  await waitFor(() => expect(navigationContainerRef.getCurrentRoute()?.name).toBe('main'));
});

test('the sister edition offers only the authenticator as second factor', async () => {
  const bindData = {
    scene: BindAccountTutorialScene.enumBindBiometrics,
    // Offered by the main edition only.
    bindData: [{ name: 'Phone number', key: 'phone' as const }],
  };
  // The dialog is opened by a plain function and not by a page, so the test has to render the
  // place where sheets appear.
  render(<SheetsForTests />);
  Object.assign(Constants, { isIos: true, isDunra: true });
  // The offer passed in holds only the phone number. `availableOffer` replaces it with a single
  // entry for the authenticator, so one radio button is expected.
  act(() => showBiometricsFactorAuthWarning({ str: $st, bindData }, 'FaceID'));
  expect(await screen.findByText('One step before Face ID')).toBeTruthy();
  expect(screen.getAllByRole('radio').map(({ textContent }) => textContent)).toEqual(['Authenticator app']);
});

test('recognises a fingerprint that was added in the system settings when the app returns', async () => {
  // Kept in a variable because the test changes this object later, to simulate a fingerprint that
  // is added while the app is in the background.
  const sensor = { available: false, error: 'BIOMETRIC_ERROR_NONE_ENROLLED' };
  const biometrics = simulateBiometrics(sensor);
  // Overrides the store from `beforeEach`, and has to do so before the page opens and asks for the
  // sensor.
  vi.spyOn(BiometryUtils, 'getBiometrics').mockReturnValue(biometrics);
  const checkSensor = vi.spyOn(biometrics, 'isSensorAvailable');
  Object.assign(Constants, androidDevice);
  // Users with a single address must add a second factor first.
  const accounts = [
    { account_type: 'email', account: 'ann@example.com', account_info_tag: 'master' },
  ] as const;
  // Signs in again with account data, as the user from `beforeEach` has no accounts. This is what
  // makes a second factor necessary.
  dispatch(AccountAction.signIn, { userId: '1', accounts: [...accounts], otpState: OtpState.UNBOUND });
  const user = await open('BiometricsAuth');
  const visibilityState = vi.spyOn(document, 'visibilityState', 'get');
  const setVisibility = (state: DocumentVisibilityState) =>
    act(async () => {
      // The browser's property is read-only, so its getter is mocked, and the event that normally
      // follows a change is sent by hand.
      visibilityState.mockReturnValue(state);
      document.dispatchEvent(new Event('visibilitychange'));
    });
  await setVisibility('hidden');
  Object.assign(sensor, { available: true, error: undefined });
  // Forgets the checks made so far. Otherwise the wait below would end at once because of a call
  // from before the return.
  checkSensor.mockClear();
  await setVisibility('visible');
  // A tap before the new check would still explain how to add a fingerprint.
  await vi.waitFor(() => expect(checkSensor).toHaveBeenCalled());
  // Waits for the result of the latest check inside `act`, so that the page has rendered the new
  // state before the tap.
  await act(async () => checkSensor.mock.results.at(-1)?.value);
  await user.click(screen.getByRole('switch'));
  // This title proves both steps: the sensor counts as usable, or the set-up hint would have come,
  // and the missing factor stops the binding before a key is created.
  expect(await screen.findByText('One step before Fingerprint')).toBeTruthy();
});
