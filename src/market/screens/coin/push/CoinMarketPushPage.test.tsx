/*
 * Tests that a page opened by a notification waits for its pair and then passes the right
 * `fromPush` on. The market page is replaced by a component that prints its properties, so the
 * results can be read as text.
 */
import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import type { CoinMarketPageV2 } from '@/market/screens/coin/CoinMarketPageV2';
import CoinMarketPushPage from './CoinMarketPushPage';

type PageProps = Parameters<typeof CoinMarketPageV2>[0];
// Shows the properties that the page receives.
vi.mock('@/market/screens/coin/CoinMarketPageV2', () => ({
  CoinMarketPageV2: ({ symbolData, fromPush }: PageProps) => `${symbolData.symbol} ${fromPush}`,
}));

/**
 * The page reads its parameters from the route, so it needs a real navigator around it.
 */
const Stack = createNativeStackNavigator<{ CoinMarketPushPage: object }>();
const open = (params: object) =>
  render(
    <NavigationContainer>
      <Stack.Navigator>
        <Stack.Screen name="CoinMarketPushPage" component={CoinMarketPushPage} initialParams={params} />
      </Stack.Navigator>
    </NavigationContainer>,
  );

test('waits for the pair, and distinguishes price alerts from other notifications', async () => {
  const pair = { base: 'BTC', quote: 'USDT' };
  open(pair);
  // Both pages stay mounted in the same document, so one update of the symbols below has to
  // complete both.
  open({ ...pair, notificationType: 'remind' });
  // Both pages are loading.
  expect(screen.getAllByRole('status')).toHaveLength(2);
  const symbol: ExchangeSymbol = {
    ...pair,
    symbol: 'BTC/USDT',
    baseDisplay: 'BTC',
    quoteDisplay: 'USDT',
    precision: 2,
    amount: 2,
    originData: {},
  };
  // Publishes the pair only after the loading state was checked. `act` applies the resulting
  // renders before the test goes on.
  act(() =>
    SymbolDataProvider.data$.next({
      ...EmptyExchangeSymbolData,
      symbolMap: new Map([[symbol.symbol, symbol]]),
    }),
  );
  // `fromPush` shows a notice about a merged or split coin, which price alerts ("remind") don't have.
  expect(await screen.findByText('BTC/USDT true')).toBeDefined();
  // Only the page opened with "remind" prints false. The other one has no `notificationType`,
  // which counts as any other notification.
  expect(await screen.findByText('BTC/USDT false')).toBeDefined();
});
