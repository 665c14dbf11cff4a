/*
 * Drives the pages for creating alerts and for their settings as a user would, and compares the
 * screen with what the server has stored. The sandbox, the account and the dependencies are set up
 * once for both tests. The first test goes through creation, a lost response, deletion and a
 * change of settings, where later steps build on the alerts left by earlier ones. The second
 * renders the settings view alone and controls the result of the permission check.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { firstValueFrom, Subject } from 'rxjs';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { OverlayHost } from '@/component/overlay/OverlayHost';
import { spotSymbolFormatter } from '@/market/catalogue/SymbolFormatter';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { isNotificationAllowed } from '@/platform/otherApps/notificationPermission';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import ReminderCreatePage from './ReminderCreatePage';
import ReminderSettingPage from './ReminderSettingPage';
import { ReminderSettingView } from './ReminderSettingView';
import { deleteRemindRequest, queryRemindList, queryRemindUserConf } from './remindRequests';

// `spy` keeps the real function in place, so the first test runs it and only the second replaces
// its result.
vi.mock('@/platform/otherApps/notificationPermission', { spy: true });

const Stack = createNativeStackNavigator();
const [symbol] = spotSymbolFormatter.format([
  {
    symbol: 'BTC/USDT',
    base: 'BTC',
    quote: 'USDT',
    price_precision: 2,
    amount_precision: 2,
    cost_precision: 2,
  },
]);

let sandbox: Sandbox;
beforeAll(async () => {
  // At this time, Bitcoin costs less than the alerts' prices.
  sandbox = await startSandbox({ startTime: Date.UTC(2026, 5, 1) });
  setDependenciesForTests(sandbox.origin, signedIn);
  // The views read the user from the store, separately from the sign-in used by requests. Without
  // this, the settings would show no switches.
  dispatch(AccountAction.signIn, { userId: '1' });
});
afterAll(async () => {
  dispatch(AccountAction.signOut);
  await sandbox.close();
});

/** Waits until the button is no longer busy with the previous request. */
const press = async (name: string | RegExp) =>
  userEvent.click(await screen.findByRole('button', { name, busy: false }));

test('creates, lists and deletes a price alert, and opens the settings', async () => {
  // The ref connects `navigate` to this container, and the screen names must match the ones passed
  // to it.
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="ReminderCreatePage" component={ReminderCreatePage} initialParams={{ symbol }} />
        <Stack.Screen name="ReminderSettingPage" component={ReminderSettingPage} />
      </Stack.Navigator>
      <OverlayHost />
    </NavigationContainer>,
  );
  // The point at the end is ignored.
  await userEvent.type(await screen.findByRole('textbox', { name: 'The price rises to' }), '70000.');
  await press('Set reminder');
  expect(await screen.findByText('Price rises to 70,000 USDT')).toBeTruthy();
  // Array matching checks the length too, so exactly one alert exists.
  expect(await firstValueFrom(queryRemindList())).toMatchObject([
    { base: 'BTC', quote: 'USDT', type: 'price_above', value: '70000', repeat: false },
  ]);

  // The alert is created, but the response is lost.
  sandbox.faults.add({ path: '/reminderHost/remind/', kind: 'lostResponse', times: 1 });
  await userEvent.type(screen.getByRole('textbox', { name: 'The price rises to' }), '80000');
  await press('Set reminder');
  expect(await screen.findByText('Price rises to 80,000 USDT')).toBeTruthy();
  await waitFor(() => expect(screen.getByRole('textbox')).toHaveProperty('value', ''));
  // The newest alert comes first: `latest` is the one for 80,000, and `others` holds the one for
  // 70,000.
  const [latest, ...others] = await firstValueFrom(queryRemindList());
  // Only the first alert: the lost request wasn't repeated as a third one.
  expect(others).toHaveLength(1);
  // Deleted by a direct request and not through the page, so that only the alert for 70,000 is
  // left for the steps below.
  await firstValueFrom(deleteRemindRequest(latest?.id ?? ''));

  // A price below the current one changes the type of the alert.
  await userEvent.type(screen.getByRole('textbox', { name: 'The price rises to' }), '100');
  expect(screen.getByRole('textbox', { name: 'The price falls to' })).toBeTruthy();
  await userEvent.clear(screen.getByRole('textbox'));
  expect(screen.getByRole('textbox', { name: 'The price rises to' })).toBeTruthy();

  await press('Delete: Price rises to 70,000 USDT');
  // A string name must match in full, so this finds the button in the dialog and not the one in
  // the row, whose name goes on after "Delete".
  await press('Delete');
  expect(await screen.findByText('None yet.')).toBeTruthy();
  expect(await firstValueFrom(queryRemindList())).toEqual([]);

  await press('Reminder settings');
  await userEvent.click(await screen.findByRole('switch', { name: 'E-mail' }));
  // The press only starts the request, so the server is asked repeatedly until it has the change.
  await waitFor(async () =>
    expect(await firstValueFrom(queryRemindUserConf())).toEqual({ push: true, email: true }),
  );
});

test('reports blocked notifications only after the phone has been checked', async () => {
  // Keeps the check pending until the test emits a value.
  const permission = new Subject<boolean>();
  vi.mocked(isNotificationAllowed).mockReturnValue(firstValueFrom(permission));
  render(<ReminderSettingView />);
  // The switch appears once the settings have loaded, so the missing notice below is due to the
  // pending check and not to pending settings.
  await screen.findByRole('switch', { name: 'E-mail' });
  expect(screen.queryByText(/^Notifications are off/)).toBeNull();
  // `act` applies the updates that follow from the resolved promise before the next line looks at
  // the screen. The notice also needs push to be on, which the first test left unchanged.
  await act(async () => permission.next(false));
  expect(screen.getByText(/^Notifications are off/)).toBeTruthy();
});
