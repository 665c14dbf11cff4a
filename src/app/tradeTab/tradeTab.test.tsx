import { NavigationContainer } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { initialRouteNameInfo } from '@/base/route/initialRoutes';
import { dispatch } from '@/base/store/store';
import { PhoneForTests } from '@/component/page/PhoneForTests';
import TradeTab from './TradeTab';

vi.mock('@/app/page/lazyPage', () => ({
  lazyPage: (_load: unknown, area: string) => ({ Page: () => `page of ${area}` }),
}));

test('an app that begins with trading opens on futures, if these were left last', async () => {
  initialRouteNameInfo.tradeManual = 'futures_perp';
  dispatch(AccountAction.refreshInfo, { userId: undefined, isInitialized: false });
  render(
    <PhoneForTests>
      <NavigationContainer>
        <TradeTab />
      </NavigationContainer>
    </PhoneForTests>,
  );
  act(() => dispatch(AccountAction.init, { userId: '1', isEnableManualAccount: true }));
  expect(await screen.findByText('page of futures')).toBeTruthy();
  expect(screen.queryByText('page of spot')).toBeNull();
});
