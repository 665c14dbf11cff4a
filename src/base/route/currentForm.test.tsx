import { CommonActions, NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { currentForm } from './currentForm';
import type { MainRouterName } from './names';
import { navigationContainerRef } from './navigation';

const Stack = createNativeStackNavigator();
const names = [
  'main',
  // Home page of the on-chain wallet.
  'TrelmMain',
  'WalletWithdrawSelectCoinPage',
  'WalletWithdrawPage',
  'dwHistory',
  'AppAbout',
];
const Page = () => null;

const open = (name: string) => act(async () => navigationContainerRef.dispatch(CommonActions.navigate(name)));
const openPages = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name) ?? [];

/**
 * Opens `pages`, sends from the last one, opens `meanwhile`, and then leaves for `next`. Returns whether the form was still on
 * top, and the pages that are left.
 */
const send = async (pages: string[], meanwhile: string[], next?: MainRouterName) => {
  const [first, ...others] = pages;
  const { unmount } = render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator initialRouteName={first}>
        {names.map((name) => (
          <Stack.Screen key={name} name={name} component={Page} />
        ))}
      </Stack.Navigator>
    </NavigationContainer>,
  );
  for (const name of others) await open(name);
  // The argument names a page that led to the form, and is removed with it.
  const form = currentForm('WalletWithdrawSelectCoinPage');
  for (const name of meanwhile) await open(name);
  // The cast selects a page without parameters: for any page name, the types would require some.
  const wasHere = await act(async () => (next ? form.leaveFor(next as 'dwHistory') : form.leave()));
  const left = openPages();
  unmount();
  return { wasHere, left };
};

/** The withdrawal form, and the page before it, where the user selects the coin. */
const withdrawalPages = ['WalletWithdrawSelectCoinPage', 'WalletWithdrawPage'];
// Columns: open pages, the last of which sends; pages opened before the response; destination; remaining pages.
test.each<[string, string[], string[], MainRouterName | undefined, string[]]>([
  ['to a page below it', ['main', 'TrelmMain', ...withdrawalPages], [], 'TrelmMain', ['main', 'TrelmMain']],
  [
    'to a new page',
    ['main', 'TrelmMain', ...withdrawalPages],
    [],
    'dwHistory',
    ['main', 'TrelmMain', 'dwHistory'],
  ],
  [
    'back to where it was opened',
    ['main', 'AppAbout', 'WalletWithdrawPage'],
    [],
    undefined,
    ['main', 'AppAbout'],
  ],
  ['to the home page, if it was opened by its URL', ['WalletWithdrawPage'], [], undefined, ['main']],
  [
    'nowhere if the user has opened another page meanwhile',
    ['main', ...withdrawalPages],
    ['AppAbout'],
    'dwHistory',
    ['main', 'AppAbout'],
  ],
  ['to the next page, and keeps a form on the home page', ['main'], [], 'dwHistory', ['main', 'dwHistory']],
])('removes a form from the history after sending, and leads %s', async (_, pages, meanwhile, next, left) => {
  expect(await send(pages, meanwhile, next)).toEqual({ wasHere: !meanwhile.length, left });
});
