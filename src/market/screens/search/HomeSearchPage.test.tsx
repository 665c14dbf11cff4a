import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { navigationContainerRef } from '@/base/route/navigation';
import { startMarket } from '@/market/startMarket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { type Sandbox, startSandbox } from '../../../../sandbox/startSandbox';
import HomeSearchPage from './HomeSearchPage';

let sandbox: Sandbox;
beforeAll(async () => {
  sandbox = await startSandbox();
  // For requests that use `getHostConfig`. The others use the dependencies.
  vi.stubEnv('EXPO_PUBLIC_SERVER_ORIGIN', sandbox.origin);
  setDependenciesForTests(sandbox.origin);
  startMarket();
});
afterAll(async () => {
  vi.unstubAllEnvs();
  await sandbox.close();
});

const Stack = createNativeStackNavigator<{ main: undefined; HomeSearchPage: object }>();
const open = (params: object) => {
  render(
    <NavigationContainer ref={navigationContainerRef}>
      <Stack.Navigator>
        <Stack.Screen name="main">{() => 'start'}</Stack.Screen>
        <Stack.Screen name="HomeSearchPage" component={HomeSearchPage} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  navigationContainerRef.navigate('HomeSearchPage', params);
};

test('passes the selected pair to the callback, and adds it to the search history', async () => {
  const user = userEvent.setup();
  const onSelect = vi.fn();
  // `coinOnly` leaves out experts and strategies. Pairs are still found.
  open({ coinOnly: true, hiddenHotList: true, onSelect });
  const box = await screen.findByRole('searchbox');
  // Finds coins by their full name, too.
  await user.type(box, 'polkadot');
  expect(await screen.findAllByText('DOT')).not.toEqual([]);
  await user.clear(box);
  // Only DOGE/BTC matches. Its row shows the base coin in a text of its own.
  await user.type(box, 'doge/b');
  await user.click(await screen.findByText('DOGE'));
  expect(onSelect).toHaveBeenCalledWith(expect.objectContaining({ symbol: 'DOGE/BTC' }));
  await waitFor(() => expect(screen.queryByRole('searchbox')).toBeNull());

  navigationContainerRef.navigate('HomeSearchPage', { hiddenHotList: true, onSelect });
  // Without the list of hot pairs, only the search history can show the pair.
  await user.click(await screen.findByText('DOGE/BTC'));
  expect(onSelect).toHaveBeenCalledTimes(2);
});

test('dragging the results closes the keyboard, but their return to the top while typing does not', async () => {
  const user = userEvent.setup();
  open({ coinOnly: true });
  const box = await screen.findByRole('searchbox');
  await user.type(box, 'polkadot');
  const [result] = await screen.findAllByText('DOT');
  if (!result) throw new Error('Nothing was found');
  // One of these is the list.
  for (let view = result.parentElement; view; view = view.parentElement) fireEvent.scroll(view);
  expect(document.activeElement).toBe(box);
  const touches = [{ identifier: 0, target: result, pageX: 0, pageY: 0 }];
  fireEvent.touchStart(result, { touches, changedTouches: touches });
  fireEvent.touchMove(result, { touches, changedTouches: touches });
  expect(document.activeElement).not.toBe(box);
});
