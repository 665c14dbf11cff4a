/*
 * Renders `BottomBar` in a real navigator with two pages, and checks what a user would notice when
 * switching tabs. Each page consists of one text field with its own label, so looking for a field
 * tells which page is mounted or visible. The tests cover pages that are mounted late and then
 * kept, and clicks that belong to the browser.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createEvent, fireEvent, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import House from 'lucide-react-native/icons/house';
import TrendingUp from 'lucide-react-native/icons/trending-up';
import { TextInput } from 'react-native';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { expect, test } from 'vitest';
import type { TabParams } from '@/base/route/navigation';
import { createPageTabs } from '@/platform/page/pageNavigators';
import { BottomBar } from './BottomBar';

const Tabs = createPageTabs<TabParams>();
/**
 * The keys have to match the names of the screens below, as the bar leaves out pages without an
 * appearance.
 */
const tabAppearances = {
  VELKOR: { title: 'tabBar_velkor', Icon: House },
  MARKET: { title: 'tabBar_market', Icon: TrendingUp },
} as const;
/**
 * The field is uncontrolled: its text exists only in the mounted element, and would be lost if the
 * page were unmounted.
 */
const HomePage = () => <TextInput aria-label="Search" />;
const MarketsPage = () => <TextInput aria-label="Pair" />;

const renderTabs = () =>
  render(
    <SafeAreaProvider>
      <NavigationContainer>
        <Tabs.Navigator
          screenOptions={{ headerShown: false }}
          tabBar={(props) => <BottomBar {...props} appearances={tabAppearances} />}
        >
          <Tabs.Screen name="VELKOR" component={HomePage} />
          <Tabs.Screen name="MARKET" component={MarketsPage} />
        </Tabs.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
/**
 * Searching by role skips hidden elements, so null means that the page is either hidden or not
 * mounted.
 */
const field = (name: string) => screen.queryByRole<HTMLInputElement>('textbox', { name });

test('a page is mounted on its first visit and keeps its state', async () => {
  const user = userEvent.setup();
  renderTabs();
  const [home, markets] = screen.getAllByRole('tab');
  if (!home || !markets) throw new Error('There are no tabs.');
  await user.type(screen.getByRole('textbox', { name: 'Search' }), 'BTC');
  // Unlike `field`, a search by label also finds hidden elements. So null proves that the page
  // isn't mounted yet.
  expect(screen.queryByLabelText('Pair')).toBeNull();

  await user.click(markets);
  expect(field('Pair')).toBeTruthy();
  // The hidden page is neither visible nor read by screen readers.
  expect(field('Search')).toBeNull();
  expect(markets.getAttribute('aria-selected')).toBe('true');

  await user.click(home);
  expect(field('Search')?.value).toBe('BTC');
});

test('a click with a modifier key is left to the browser, which opens a new tab', () => {
  renderTabs();
  const markets = screen.getAllByRole('tab')[1];
  if (!markets) throw new Error('There are no tabs.');
  // The event is created separately from firing it, so that `defaultPrevented` can be read
  // afterwards.
  const clickEvent = createEvent.click(markets, { ctrlKey: true });
  fireEvent(markets, clickEvent);
  expect(clickEvent.defaultPrevented).toBe(false);
  // The first page is still visible, so the app itself hasn't switched tabs.
  expect(field('Search')).toBeTruthy();
});
