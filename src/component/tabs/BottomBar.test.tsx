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
const faces = {
  VELKOR: { title: 'tabBar_velkor', Icon: House },
  MARKET: { title: 'tabBar_market', Icon: TrendingUp },
} as const;
const Home = () => <TextInput aria-label="Search" />;
const Markets = () => <TextInput aria-label="Pair" />;

const openTabs = () =>
  render(
    <SafeAreaProvider>
      <NavigationContainer>
        <Tabs.Navigator
          screenOptions={{ headerShown: false }}
          tabBar={(props) => <BottomBar {...props} faces={faces} />}
        >
          <Tabs.Screen name="VELKOR" component={Home} />
          <Tabs.Screen name="MARKET" component={Markets} />
        </Tabs.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
const field = (name: string) => screen.queryByRole<HTMLInputElement>('textbox', { name });

test('a page comes with its first visit, and stays as it was left', async () => {
  const user = userEvent.setup();
  openTabs();
  const [home, markets] = screen.getAllByRole('tab');
  if (!home || !markets) throw new Error('There are no tabs.');
  await user.type(screen.getByRole('textbox', { name: 'Search' }), 'BTC');
  expect(screen.queryByLabelText('Pair')).toBeNull();

  await user.click(markets);
  expect(field('Pair')).toBeTruthy();
  // Neither seen nor read out meanwhile.
  expect(field('Search')).toBeNull();
  expect(markets.getAttribute('aria-selected')).toBe('true');

  await user.click(home);
  expect(field('Search')?.value).toBe('BTC');
});

test('with the keys for it, the browser opens a tab beside this page', () => {
  openTabs();
  const markets = screen.getAllByRole('tab')[1];
  if (!markets) throw new Error('There are no tabs.');
  const press = createEvent.click(markets, { ctrlKey: true });
  fireEvent(markets, press);
  expect(press.defaultPrevented).toBe(false);
  expect(field('Search')).toBeTruthy();
});
