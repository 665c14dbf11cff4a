import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { dispatch } from '@/base/store/store';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import TradeTab from './TradeTab';

// Each page is replaced by the name of its area.
vi.mock('@/app/page/lazyPage', () => ({
  lazyPage: (_load: unknown, area: string) => ({ Page: () => `page of ${area}` }),
}));

const key = LocalStorageKey.KEY_APP_DEFAULT_TRADE_MANUAL_TAB;
afterEach(() => LocalStorage.removeItem(key));

test.each([
  {
    who: 'somebody with a futures account',
    account: { userId: '1', isEnableManualAccount: true },
    page: 'futures',
  },
  { who: 'a newcomer', account: { userId: '1', isEnableManualAccount: false }, page: 'spot' },
  {
    who: 'a newcomer who left futures last',
    account: { userId: '1', isEnableManualAccount: false },
    // The stored selection: this user has opened futures before.
    chosen: 'futures_perp',
    page: 'futures',
  },
  { who: 'a guest', account: { userId: undefined }, page: 'spot' },
])('starting on the trade tab, $who sees the page of $page', async ({ account, chosen, page }) => {
  if (chosen) LocalStorage.set(key, chosen);
  // The app sets this at its start: the page chosen last, or futures.
  initialRouteNameInfo.tradeManual = 'futures_perp';
  // The tab is shown before the account has loaded, and must not select a page yet.
  dispatch(AccountAction.refreshInfo, { userId: undefined, isInitialized: false });
  render(
    <PhoneForTests>
      <NavigationContainer>
        <TradeTab />
      </NavigationContainer>
    </PhoneForTests>,
  );
  act(() => dispatch(AccountAction.init, account));
  expect(await screen.findByText(`page of ${page}`)).toBeTruthy();
  expect(screen.queryByText(`page of ${page === 'spot' ? 'futures' : 'spot'}`)).toBeNull();
});
