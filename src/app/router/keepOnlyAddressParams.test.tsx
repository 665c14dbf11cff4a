/*
 * Takes a page in a real navigator through three states: a guest, user 1, then user 2. The page
 * prints its parameters and has an input, so the test can read from the screen what survives each
 * change. `stackPages` builds the pages from mocked areas, with the same wrappers as in the app.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { TextInput } from 'react-native';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { navigationContainerRef, type StackParams } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { dispatch } from '@/base/store/store';
import { keepOnlyAddressParams } from './keepOnlyAddressParams';
import { stackPages } from './pages';

const Form = () => (
  <>
    {JSON.stringify(useParams('SLendOrderDetailPage') ?? {})}
    <TextInput aria-label="Amount" />
  </>
);
// Vitest moves this call above the imports, so `pages.ts` already builds its maps from these two
// areas when it loads. The helper is therefore defined inside the factory.
vi.mock('@/app/areas', () => {
  const areaWith = (name: string, page: string) => ({
    name,
    routes: { [page]: async () => ({ default: Form }) },
    // `order_id` is the only parameter that appears in the address.
    deepLinks: { [page]: ['order_id'] },
  });
  return { areas: [areaWith('earn', 'SLendOrderDetailPage'), areaWith('account', 'ChangePasswordPage')] };
});

const Stack = createNativeStackNavigator<StackParams>();

// In the account area, sign-in pages keep all parameters. Other pages, such as `ChangePasswordPage`, don't.
test.each(['SLendOrderDetailPage', 'ChangePasswordPage'] as const)(
  'clears the input of %s, and all parameters except those of its address, when another user signs in',
  async (name) => {
    const user = userEvent.setup();
    // Both cases share one store, so each must start as a guest again. This comes before
    // `keepOnlyAddressParams`, which remembers the user it finds when called.
    act(() => dispatch(AccountAction.init, {}));
    keepOnlyAddressParams();
    // This component clears its input when another user signs in. `keepOnlyAddressParams` only removes parameters.
    const Page = stackPages.get(name)?.Page ?? Form;
    render(
      <NavigationContainer ref={navigationContainerRef}>
        <Stack.Navigator>
          <Stack.Screen
            name={name}
            component={Page}
            initialParams={{ order_id: '7', order: { debt: 5 } } as never}
          />
        </Stack.Navigator>
      </NavigationContainer>,
    );
    // Looks the input up anew each time, as a reset may replace the element.
    const readInput = async () =>
      (await screen.findByRole<HTMLInputElement>('textbox', { name: 'Amount' })).value;
    // The page loads lazily. This waits for it, because `getByRole` in the next step doesn't wait.
    await readInput();
    await user.type(screen.getByRole('textbox', { name: 'Amount' }), '20');
    // A guest who signs in continues on the same page.
    act(() => dispatch(AccountAction.signIn, { userId: '1' }));
    // There was no last user, so the parameters aren't touched and `order` is still there.
    expect(await readInput()).toBe('20');
    expect(screen.getByText(/"debt":5/)).toBeTruthy();
    act(() => dispatch(AccountAction.signIn, { userId: '2' }));
    // From '1' to '2', both ids are set and differ, so now the page is reset and its parameters
    // are filtered: `order` goes, `order_id` stays.
    expect(await readInput()).toBe('');
    expect(screen.queryByText(/debt/)).toBeNull();
    expect(screen.getByText(/"order_id":"7"/)).toBeTruthy();
  },
);
