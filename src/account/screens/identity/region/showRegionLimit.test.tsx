/*
 * Runs the form for level 1 against a sandbox server and checks where the buttons of the region
 * sheet lead. `openForm` mounts the form with a substitute list of countries, `submitFrom` fills
 * it in and sends it, and `pressButton` answers the sheet. The outcome is read from the current
 * route and from the calls of `openUrl`. The tests share the store, `Constants` and the sandbox,
 * so the hooks set up and restore the shared values around each test.
 */
import { useRoute } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';
import { Linking, Text } from 'react-native';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { LevelOneForm } from '@/account/screens/identity/level/LevelOneForm';
import { AccountAction } from '@/account/state/accountInfo';
import { openPageForTests } from '@/account/views/openPageForTests';
import { updateIpAvailableDataActionType } from '@/base/ip/ipLocation';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { discardSheets } from '@/component/sheet/appSheet';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Constants } from '@/platform/build/constants';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../../sandbox/startSandbox';

const usEdition = 'https://us.example.com/';
const openUrl = vi.fn<typeof Linking.openURL>();

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
});
afterAll(() => sandbox.close());

beforeEach(() => {
  // `sandbox.origin` exists only once `beforeAll` has finished, so this can't move to the top
  // level of the module.
  setDependenciesForTests(sandbox.origin, signedIn);
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  // The mock is created once for the whole file. Without the reset, a call from an earlier test
  // would break the later checks that no address was opened.
  openUrl.mockReset();
  vi.spyOn(Linking, 'openURL').mockImplementation(openUrl);
  dispatch(AccountAction.signIn, { userId: '1', accounts: [] });
  Constants.velkor_US_URL = usEdition;
});
afterEach(() => {
  // `showRegionLimit` reads these constants when it opens a sheet, so a value left over from one
  // test would change the buttons in the next.
  Constants.velkor_US_URL = '';
  Constants.isDunra = false;
  dispatch(updateIpAvailableDataActionType, {});
  // A sheet may still be open when a test ends. Discarding it changes mounted components, hence
  // `act`.
  act(discardSheets);
});

const countries = {
  US: { code: 'US', codeAlpha3: 'USA', name: 'United States' },
  KP: { code: 'KP', codeAlpha3: 'PRK', name: 'North Korea' },
};

/** Opens the form for identity level 1. Its list of countries offers only this one. */
const openForm = (country: keyof typeof countries) => {
  /** Replaces the list of countries. */
  const AreaCodePage = () => {
    // The callback arrives as a route parameter, so the substitute page hands over its choice in
    // the way the form expects.
    const { onChoose } = useRoute().params as { onChoose: (chosen: object) => void };
    return (
      <Text
        onPress={() => {
          onChoose(countries[country]);
          goBack();
        }}
      >
        Choose
      </Text>
    );
  };
  const Form = () => (
    <LevelOneForm kycData={{ kycLevel: 0, lv2Info: undefined }} needsLevelTwo={false} canSkip={false} />
  );
  // `AccountSecure` is the page below, to which the user returns when the form closes.
  return openPageForTests({ AccountSecure: () => null, Form, AreaCodePage }, 'Form');
};

/** Submits the form for a country that the server rejects. */
const submitFrom = async (country: keyof typeof countries) => {
  const user = await openForm(country);
  await user.click(screen.getByRole('button', { name: /^Country/ }));
  await user.click(await screen.findByText('Choose'));
  await user.type(screen.getByRole('textbox', { name: 'First name' }), 'Ann');
  await user.type(screen.getByRole('textbox', { name: 'Last name' }), 'Example');
  // Has six letters or digits, of which `isIdNumber` needs four, so the number itself doesn't keep
  // the form from being sent.
  await user.type(screen.getByRole('textbox', { name: 'Number of your document' }), 'X-12345');
  for (const box of screen.getAllByRole('checkbox')) await user.click(box);
  await user.click(screen.getByRole('button', { name: 'Verify identity' }));
  return user;
};

/** Presses a button of the sheet once it has opened. */
const pressButton = (user: UserEvent, name: string) =>
  waitFor(() => user.click(screen.getByRole('button', { name })));

const currentPage = () => navigationContainerRef.getCurrentRoute()?.name;

test('a user from an unsupported country can correct it without typing the rest again', async () => {
  const user = await submitFrom('KP');
  await screen.findByText(/documents aren't accepted/);
  await pressButton(user, 'Change country');
  // The rejected country must be gone from the screen, while the typed name below must still be
  // there.
  expect(screen.queryByText(/North Korea/)).toBeNull();
  expect(screen.getByRole('textbox', { name: 'First name' })).toHaveProperty('value', 'Ann');
  expect(currentPage()).toBe('Form');
});

test('a resident of the United States is sent to the US edition', async () => {
  const user = await submitFrom('US');
  await pressButton(user, 'Open the US edition');
  // Compares the whole list of calls, so a second opening of the address would fail too.
  expect(openUrl.mock.calls).toEqual([[usEdition]]);
});

test('without an address of the US edition, a resident of the United States can leave', async () => {
  // Overrides the address from `beforeEach` before the sheet opens. `showRegionLimit` then turns
  // `kyc_level1_not_support` into `kyc_level1_forbidden`, whose confirming button is "Leave" and
  // calls `goBack`.
  Constants.velkor_US_URL = '';
  const user = await submitFrom('US');
  await pressButton(user, 'Leave');
  await waitFor(() => expect(currentPage()).toBe('AccountSecure'));
  expect(openUrl).not.toHaveBeenCalled();
});

// Dunra, the sister edition of the app, never refers users to the US edition, and doesn't let them correct the country.
test.each([
  ['KP', 'Change country'],
  ['KP', 'Leave'],
  ['US', 'Leave'],
] as const)('in the Dunra app, with documents of %s, "%s" closes the form', async (country, button) => {
  // Takes precedence over the address, which is still set here: for the US, the sheet offers
  // "Leave" instead of the US edition. Both buttons then lead to `goBack`.
  Constants.isDunra = true;
  const user = await submitFrom(country);
  await pressButton(user, button);
  await waitFor(() => expect(currentPage()).toBe('AccountSecure'));
});

test('a visitor to the United States can stay and fill in the form', async () => {
  // Must come before `openForm`, so that the form finds the location as soon as it renders.
  // `afterEach` replaces it with an empty object.
  dispatch(updateIpAvailableDataActionType, { location: { country_code: 'US' } });
  // No country is selected in the form: the location alone opens the sheet.
  const user = await openForm('KP');
  await pressButton(user, 'Stay here');
  expect(currentPage()).toBe('Form');
  // "Stay here" only reports `cancel`. The other button would open the address through a timer
  // after the page has closed.
  expect(openUrl).not.toHaveBeenCalled();
});
