/*
 * Mounts a real navigation container with a two-tab home page and one page above it, then opens a
 * tab while that page covers the home page. Either way of opening must end on the tab and push its
 * address.
 */
import { NavigationContainer } from '@react-navigation/native';
import { act, render, waitFor } from '@testing-library/react';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { expect, test, vi } from 'vitest';
import { createPageStack, createPageTabs } from '@/platform/page/pageNavigators';
import { currentForm } from './currentForm';
import { navigate, navigationContainerRef } from './navigation';

const Tabs = createPageTabs();
const Stack = createPageStack();
/** Stands for the content of each page, and for the tab bar. */
const Page = () => null;
const edges = { top: 0, right: 0, bottom: 0, left: 0 };
const Home = () => (
  <SafeAreaInsetsContext.Provider value={edges}>
    <Tabs.Navigator tabBar={Page}>
      <Tabs.Screen name="VELKOR" component={Page} />
      <Tabs.Screen name="TRADE" component={Page} />
    </Tabs.Navigator>
  </SafeAreaInsetsContext.Provider>
);
/**
 * Home and its first tab add nothing to the path, so TRADE is '/bots'.
 */
const screens = { main: { path: '', screens: { VELKOR: '', TRADE: 'bots' } }, AppAbout: 'AppAbout' };

test.each<[string, () => void]>([
  ['opened from', () => navigate('main', { screen: 'TRADE' })],
  ['opened by a form on', () => void currentForm().leaveFor('main', { screen: 'TRADE' })],
])('a tab %s a page above the home page gets its own history entry', async (_, open) => {
  // The container reads its first page from the address, where the previous case left '/bots'.
  globalThis.history.replaceState(null, '', '/');
  const push = vi.spyOn(globalThis.history, 'pushState');
  const pushed = () => push.mock.calls.map(([, , path]) => path);
  render(
    <NavigationContainer ref={navigationContainerRef} linking={{ prefixes: [], config: { screens } }}>
      <Stack.Navigator>
        <Stack.Screen name="main" component={Home} />
        <Stack.Screen name="AppAbout" component={Page} />
      </Stack.Navigator>
    </NavigationContainer>,
  );
  await act(async () => navigate('AppAbout'));
  // The container writes history after rendering, so this waits for the page's entry before the
  // tab opens.
  await waitFor(() => expect(pushed()).toEqual(['/AppAbout']));
  await act(async () => open());
  expect(navigationContainerRef.getCurrentRoute()?.name).toBe('TRADE');
  // Opening the tab removes AppAbout, and a shorter stack alone would step back in the history
  // instead of pushing '/bots'.
  await waitFor(() => expect(pushed()).toEqual(['/AppAbout', '/bots']));
});
