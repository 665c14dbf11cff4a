/*
 * Follows a note through a failed and a successful save, on a real navigation stack. The page is
 * opened on top of `main`, so that it has a page to return to, and `modifyNote` stands in for the
 * request.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { navigate, navigationContainerRef } from '@/base/route/navigation';
import { dispatch } from '@/base/store/store';
import BotOrderNote from './BotOrderNote';

const Stack = createNativeStackNavigator();

test('keeps an unsaved note after an error, and passes a saved one to the previous page', async () => {
  dispatch(AccountAction.init, { userId: '10000001' });
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="main">{() => 'Home'}</Stack.Screen>
        <Stack.Screen name="BotOrderNote" component={BotOrderNote} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  // Saving fails the first time.
  const modifyNote = vi
    .fn(() => of({}))
    .mockReturnValueOnce(throwError(() => ({ code: -1, message: 'Not now' })));
  const onSuccess = vi.fn();
  act(() =>
    navigate('BotOrderNote', {
      orderId: '7',
      orderType: 'futures_lite',
      note: 'Sell',
      modifyNote,
      onSuccess,
    }),
  );
  const field = await screen.findByRole('textbox');
  expect(field).toHaveProperty('value', 'Sell');
  // Typing continues after the existing text, which gives "Sell in spring " with a space at the
  // end. The request gets the trimmed text, while the field keeps the space.
  await userEvent.type(field, ' in spring ');
  const save = screen.getByRole('button', { name: 'Save' });
  await userEvent.click(save);
  await waitFor(() => expect(modifyNote).toHaveBeenCalledWith('7', 'Sell in spring'));
  // The field still contains the text, and the previous page was not notified.
  expect([field, onSuccess.mock.calls]).toMatchObject([{ value: 'Sell in spring ' }, []]);
  // The error was returned only once, so this call succeeds. The button is still enabled because
  // the text is compared with "Sell", the note with which the page opened.
  await userEvent.click(save);
  await waitFor(() =>
    expect(onSuccess).toHaveBeenCalledWith({ orderId: '7', contentValue: 'Sell in spring' }),
  );
  // The field disappears because the page goes back after it has reported the saved note.
  await waitFor(() => expect(screen.queryByRole('textbox')).toBeNull());
});
