/*
 * Renders a favourites list with one spot pair and one perpetual, and checks which row names a
 * leverage. The sandbox must start first, because signing in needs its origin. The catalogue is
 * then published through `SymbolDataProvider` before the view renders with the same pairs.
 */
import type { FlashListProps } from '@shopify/flash-list';
import { render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import type { ExchangeSymbol } from '@/market/catalogue/ExchangeSymbol';
import { EmptyExchangeSymbolData } from '@/market/catalogue/ExchangeSymbolData';
import { pairForTests as pair } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { DynamicTickerPageView } from './DynamicTickerPageView';
import { userOrder } from './listSorting';
import { TickerPageName } from './TickerPageName';

/** The real list renders no rows without a layout. */
vi.mock('@shopify/flash-list', () => {
  // Uses only `data` and `renderItem`, so rows appear in the order of `data` and nothing is
  // virtualised. The role is what the test finds rows by.
  const FlashList = ({ data, renderItem }: FlashListProps<ExchangeSymbol>) =>
    data?.map((item, index) => (
      <div key={item.symbol} role="listitem">
        {renderItem?.({ item, index, target: 'Cell' })}
      </div>
    ));
  return { default: { FlashList } };
});

test('shows the maximum leverage for perpetuals only', async () => {
  const sandbox = await startSandbox();
  signInForTests(sandbox.origin, signedIn);
  const symbols = [pair('BTC/USDT'), pair('BTC.PERP/USDT', { isSpot: false })];
  SymbolDataProvider.data$.next({ ...EmptyExchangeSymbolData, allSymbols: symbols });
  render(
    <DynamicTickerPageView
      menuId={TickerPageName.PICKS}
      symbols={symbols}
      focused
      sorting={userOrder}
      onSortingChanged={() => {}}
    />,
  );
  // Gives one entry per row: the part from " · " up to the "x", or undefined without a leverage.
  // `getAllByRole` throws while there are no rows, which `waitFor` treats as a reason to retry.
  const rows = () =>
    screen.getAllByRole('listitem').map(({ textContent }) => / · \S+x/.exec(textContent)?.[0]);
  // The sandbox allows a leverage of 100 for BTC.
  await waitFor(() => expect(rows()).toEqual([undefined, ' · 100x']));
  await sandbox.close();
});
