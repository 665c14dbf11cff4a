/*
 * Drives the form as a user would, by keyboard and clicks, with the request, the country page and
 * the device check replaced by fakes. The first test follows one submission from empty fields to a
 * second attempt; the other checks which level 2 results leave the direct link in place.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { Subscription } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import type * as navigation from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import { LevelOneForm } from './LevelOneForm';
import { submitLevelOne } from './submitLevelOne';

// The link to level 2 is hidden on devices that can't check documents, so the last test depends on
// this answer.
vi.mock('@/account/kyc/canCheckIdentity', () => ({ canCheckIdentity: () => true }));
vi.mock('./submitLevelOne', () => ({ submitLevelOne: vi.fn<typeof submitLevelOne>() }));
// Keeps the real module except for `navigate`, which answers at once instead of opening a page.
vi.mock('@/base/route/navigation', async (load) => ({
  ...(await load<typeof navigation>()),
  // Simulates that the user selects the first country.
  navigate: (_page: string, { onChoose }: { onChoose: (country: object) => void }) =>
    onChoose({ code: 'DE', codeAlpha3: 'DEU', name: 'Germany' }),
}));
beforeEach(() => void dispatch(AccountAction.signIn, { userId: '1', accounts: [] }));

const Stack = createNativeStackNavigator();
/**
 * The form calls `useNavigation`, so it needs a real navigator around it. `result` is the outcome
 * of an earlier level 2 check.
 */
const renderForm = (result?: string) =>
  render(
    <NavigationContainer>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="form">
          {() => (
            <LevelOneForm
              kycData={{ kycLevel: 0, lv2Info: { level: 2, result, failReason: [] } }}
              needsLevelTwo={false}
              canSkip={false}
            />
          )}
        </Stack.Screen>
      </Stack.Navigator>
    </NavigationContainer>,
  );

test('the form can be completed by keyboard, and is sent only once at a time', async () => {
  // Open while the request is pending.
  const sending = new Subscription();
  // The form adds its cleanup to this subscription, and the test decides when it runs.
  vi.mocked(submitLevelOne).mockReturnValue(sending);
  const user = userEvent.setup();
  renderForm();
  await user.click(screen.getByRole('button', { name: /^Country/ }));
  // All declarations must be accepted, or the form has no request to send.
  for (const box of screen.getAllByRole('checkbox')) await user.click(box);
  await user.click(screen.getByRole('textbox', { name: 'First name' }));
  // Focus may move after the key event has been handled, so the test waits before it types on.
  // Otherwise the last name could end up in the wrong field.
  const waitForFocus = (name: string) =>
    waitFor(() => expect(document.activeElement).toBe(screen.getByRole('textbox', { name })));
  await user.keyboard('Ann{Enter}');
  await waitForFocus('Last name');
  await user.keyboard('Example{Enter}');
  await waitForFocus('Number of your document');
  // The form is submitted twice, but the second time while the first request is pending.
  await user.keyboard('X-12345{Enter}{Enter}');
  // The request carries the three-letter code of the chosen country: "DEU", not "DE".
  const form = { region: 'DEU', first_name: 'Ann', last_name: 'Example', id_number: 'X-12345' };
  expect(submitLevelOne).toHaveBeenCalledExactlyOnceWith(form, expect.anything());

  // The first request ends.
  sending.unsubscribe();
  // Unsubscribing has run the form's cleanup, so Enter sends again, with the fields still filled
  // in.
  await user.keyboard('{Enter}');
  expect(submitLevelOne).toHaveBeenCalledTimes(2);
});

// An unfinished check that may be submitted again counts like none. For pending and failed ones
// the state card takes the place of the link.
test.each([
  [undefined, 1],
  ['RESUBMISSION', 1],
  ['PENDING', 0],
  ['FAILED', 0],
])('with the level 2 result %s, %i links start level 2', (result, count) => {
  renderForm(result);
  expect(screen.queryAllByText(/^Go straight to level 2/)).toHaveLength(count);
});
