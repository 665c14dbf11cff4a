/*
 * Runs `interceptorSwitchRoot` on a real navigation container with three empty pages, and compares
 * the names of the open ones. Each test starts with `openApp`, which leaves "AppAbout" on top of
 * "main". The result depends on the requested page, the stored name of the current home page and
 * the edition, so both of these are set back between tests.
 */
import { NavigationContainer } from '@react-navigation/native';
import { act, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { Constants } from '@/platform/build/constants';
import { createPageStack } from '@/platform/page/pageNavigators';
import { interceptorSwitchRoot } from './interceptorSwitchRoot';
import { goBack, navigate, navigationContainerRef } from './navigation';
import { updateHomeMainName } from './openHome';

afterEach(() => {
  // `Constants` is shared, so the edition would otherwise carry over to the next test.
  Constants.isDunra = false;
});

const Stack = createPageStack();
const Page = () => null;

// "main" is the home page of the exchange, "TrelmMain" that of the on-chain wallet.
const openApp = async () => {
  // `true`: the user has switched between the home pages before.
  updateHomeMainName('main', true);
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator>
        {['main', 'TrelmMain', 'AppAbout'].map((name) => (
          <Stack.Screen key={name} name={name} component={Page} />
        ))}
      </Stack.Navigator>
    </NavigationContainer>,
  );
  // `act` waits until the navigator has applied the change; `openPages` would otherwise read the
  // old state.
  await act(async () => navigate('AppAbout'));
};
const openPages = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name);

test('switching between the exchange and the wallet closes all pages, so that going back has no effect', async () => {
  await openApp();
  // Would open a page that is no home page.
  const openOther = vi.fn<() => void>();
  // The stored name is "main", so the request for the other home page resets the history to a
  // single page.
  await act(async () => interceptorSwitchRoot('TrelmMain', openOther));
  expect(openPages()).toEqual(['TrelmMain']);
  await act(async () => goBack());
  expect(openPages()).toEqual(['TrelmMain']);
  // The stored name is now "TrelmMain", so this is a switch again, not a return.
  await act(async () => interceptorSwitchRoot('main', openOther));
  expect(openPages()).toEqual(['main']);
  expect(openOther).not.toHaveBeenCalled();
});

test('in the sister edition, returning from the wallet opens the exchange below it, not a second one', async () => {
  Constants.isDunra = true;
  await openApp();
  await act(async () => interceptorSwitchRoot('TrelmMain', () => {}));
  expect(openPages()).toEqual(['main', 'AppAbout', 'TrelmMain']);
  // Opening the wallet above the exchange has left the stored name at "main". This request
  // therefore counts as a return, and closes the two pages above "main".
  await act(async () => interceptorSwitchRoot('main', () => {}));
  expect(openPages()).toEqual(['main']);
});

test('calls the callback for pages that are no home page', async () => {
  await openApp();
  const openOther = vi.fn<() => void>();
  interceptorSwitchRoot('AppAbout', openOther);
  expect(openOther).toHaveBeenCalledOnce();
  expect(openPages()).toEqual(['main', 'AppAbout']);
});
