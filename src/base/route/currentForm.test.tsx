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
  'TrelmMain',
  'WalletWithdrawSelectCoinPage',
  'WalletWithdrawPage',
  'dwHistory',
  'AppAbout',
];
const Page = () => null;

const open = (name: string) => act(async () => navigationContainerRef.dispatch(CommonActions.navigate(name)));
const openPages = () => navigationContainerRef.getRootState()?.routes.map(({ name }) => name) ?? [];

/** Sends from the last of some pages, perhaps opens others meanwhile, and leads on to one as soon as it is done. */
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
  const form = currentForm('WalletWithdrawSelectCoinPage');
  for (const name of meanwhile) await open(name);
  const wasHere = await act(async () => (next ? form.leaveFor(next as 'dwHistory') : form.leave()));
  const left = openPages();
  unmount();
  return { wasHere, left };
};

const chosen = ['WalletWithdrawSelectCoinPage', 'WalletWithdrawPage'];
test.each<[string, string[], string[], MainRouterName | undefined, string[]]>([
  ['what lies below', ['main', 'TrelmMain', ...chosen], [], 'TrelmMain', ['main', 'TrelmMain']],
  [
    'a page of its own',
    ['main', 'TrelmMain', ...chosen],
    [],
    'dwHistory',
    ['main', 'TrelmMain', 'dwHistory'],
  ],
  ['where it was opened', ['main', 'AppAbout', 'WalletWithdrawPage'], [], undefined, ['main', 'AppAbout']],
  ['the home, if it was opened by its address', ['WalletWithdrawPage'], [], undefined, ['main']],
  ['nowhere, if its user is elsewhere', ['main', ...chosen], ['AppAbout'], 'dwHistory', ['main', 'AppAbout']],
  ['what follows, from a home, which stays', ['main'], [], 'dwHistory', ['main', 'dwHistory']],
])(
  'no way back ends at a form that has sent something: it leads to %s',
  async (_, pages, meanwhile, next, left) => {
    expect(await send(pages, meanwhile, next)).toEqual({ wasHere: !meanwhile.length, left });
  },
);
