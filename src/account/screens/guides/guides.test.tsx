/*
 * Tests the prompts that lead users to identity verification or to a second factor. The identity
 * data, the start of level 2 and the navigation are mocked, so a test sets what the server would
 * answer and then checks which page opens. How often the guide appears is tested with the real
 * storage and a faked date.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { of, throwError } from 'rxjs';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { KycData } from '@/account/kyc/KycData';
import { BindAccountTutorialScene } from '@/account/state/useBioBindData';
import { $st } from '@/base/texts/translate';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import * as collector from '@/network/report/collector';
import { StorageUtils } from '@/network/store/StorageUtils';
import { FactorAuthView } from './FactorAuthView';
import { showKYCLevelPage } from './openFirstKycStep';
import { showConstraintFactorAuthWarning } from './showConstraintFactorAuthWarning';
import { showKYCLevelGuide } from './showKYCLevelGuide';

/**
 * Vitest moves `vi.mock` above the imports, so the mocks it uses must be created even earlier, by
 * `vi.hoisted`.
 */
const { getKycData, startKYCLevelTwo, navigate } = vi.hoisted(() => ({
  getKycData: vi.fn(),
  startKYCLevelTwo: vi.fn(),
  navigate: vi.fn(),
}));
vi.mock('@/account/client/AccountService', () => ({ getKycData }));
vi.mock('@/account/kyc/startKYCLevelTwo', () => ({ startKYCLevelTwo }));
// Both functions share one mock, so the tests don't depend on which of them opens a page.
vi.mock('@/base/route/navigation', () => ({ navigate, navigateTo: navigate }));

const prompt = { str: $st, navigation: undefined, accountInfo: { userId: '7' }, locale: 'en' };
const newUser: KycData = { kycLevel: 0, lv2Info: undefined };

// Clears the calls and sets the default answer again, as some tests replace it with other data or
// an error.
beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(collector, 'collect').mockReturnValue();
  getKycData.mockReturnValue(of(newUser));
});
afterEach(() => vi.useRealTimers());

/** Expected call of `navigate`. */
const levelOne = [['KYC_LEVEL_ONE_APPLY', { sourceFrom: 'signUp', kyc2From: 'home_force_page' }]];

// Condition, identity data, opened pages, and how often level 2 is started.
test.each<[string, Partial<KycData>, unknown[], number]>([
  ['without a level opens level 1', {}, levelOne, 0],
  ['who must pass level 2 opens level 2', { OnlyKyc2: true }, [], 1],
  ['with a level stays on the page', { kycLevel: 1 }, [], 0],
  ['who is exempt stays on the page', { userLevel: 99 }, [], 0],
])('a new user %s', (_, data, opened, levelTwo) => {
  // `of` emits synchronously, so the result can be checked right after the call. The row's data
  // overrides that of a new user without a level.
  getKycData.mockReturnValue(of({ ...newUser, ...data }));
  showKYCLevelPage(prompt, 'signUp', 'home_force_page');
  expect(navigate.mock.calls).toEqual(opened);
  expect(startKYCLevelTwo).toHaveBeenCalledTimes(levelTwo);
});

test("stays on the page if the verification level can't be loaded", () => {
  getKycData.mockReturnValue(throwError(() => new Error('offline')));
  showKYCLevelPage(prompt, 'signUp', 'home_force_page');
  expect(navigate).not.toHaveBeenCalled();
});

test('shows the guide after a sign-in and then once a day, three times in total', () => {
  const key = 'KEY_ACCOUNT_LOGIN_KYC_ACTION';
  const show = (day: number, hour = 12) => {
    vi.setSystemTime(new Date(2026, 0, day, hour));
    getKycData.mockClear();
    showKYCLevelGuide(prompt);
    // The guide requests the identity data only if it is due.
    return getKycData.mock.calls.length === 1;
  };
  // Fakes only the date, so timers keep running as usual.
  vi.useFakeTimers({ toFake: ['Date'] });
  StorageUtils.setObject(key, {});
  // No sign-in is recorded.
  expect(show(1)).toBe(false);
  // Simulates a sign-in, after which the guide is due immediately. `ddlTimestamp` is always stored with one day added.
  StorageUtils.setObject(key, { ddlTimestamp: Date.now() + 86_400_000, accCount: 0 });
  // The calls run from left to right, and each one that shows the guide affects the next. After
  // noon on day 1, 23:00 is too early, but midnight is not, although just an hour has passed:
  // calendar days count, not 24 hours. Day 5 brings the third and last time, so day 6 shows
  // nothing.
  expect([show(1), show(1, 23), show(2, 0), show(2, 9), show(5), show(6)]).toEqual([
    true,
    false,
    true,
    false,
    true,
    false,
  ]);
});

test('the authenticator warning opens the page to bind one', async () => {
  // The warning is opened by a function call and not rendered by a component, so the host has to
  // be there to display it.
  render(<OverlayHost />);
  showConstraintFactorAuthWarning('Not yet', 'It takes an authenticator');
  fireEvent.click(await screen.findByRole('button', { name: 'Set up now' }));
  expect(navigate).toHaveBeenCalledWith('GoogleAuth');
});

test('opens the page of the selected second factor', () => {
  const onContinue = vi.fn();
  const bindData = {
    scene: BindAccountTutorialScene.enumBindBiometrics,
    bindData: [
      { name: 'Phone number', key: 'phone' as const },
      { name: 'Authenticator app', key: 'otp' as const },
    ],
  };
  render(
    <FactorAuthView
      str={$st}
      titleText="Title"
      contentText="Text"
      bindData={bindData}
      onContinue={onContinue}
    />,
  );
  const add = screen.getByRole('button', { name: 'Add it' });
  fireEvent.click(add);
  // The first factor is selected from the start, so the button works without a choice. The key
  // `phone` becomes the bind type `phone_number`, while `otp` below opens a page of its own.
  expect(navigate).toHaveBeenLastCalledWith('AccountBindPage', { bindType: 'phone_number' });
  fireEvent.click(screen.getByRole('radio', { name: 'Authenticator app' }));
  fireEvent.click(add);
  expect(navigate).toHaveBeenLastCalledWith('GoogleAuth');
  expect(onContinue).toHaveBeenCalledTimes(2);
});
