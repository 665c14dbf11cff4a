/*
 * Tests when the spot order form and the conversion sheet offer to turn other coins into USDT, for
 * a user who holds only BTC. Both tests replace the pair lookup and the balances before the page
 * opens, so that the first render already works with the mocked wallet. The first test also leaves
 * a purchase unanswered, so the order button has to change twice: to a purchase once the same
 * amount is typed, and back to the conversion once the request is resolved.
 */
import { act, screen } from '@testing-library/react';
import { useEffect } from 'react';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { simulateLostResponse } from '@/change/recovery/lostResponsesForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { spotFormLockKey } from '@/spot/orders/createSpotOrder';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { showConversionSheet } from '@/wallet/views/showConversionSheet';
import { dedupeKeyOf } from './orderChecks';
import { SpotOrderForm } from './SpotOrderForm';

shareExchangeForTests();
afterEach(() => act(discardSheets));

/** The user only has 0.05 BTC, and BTC/USDT is the only pair. */
const mockBitcoinOnlyBalance = () => {
  // Any other pair is unknown here, the reverse USDT/BTC included, so a sale on this one pair is
  // the only way from BTC to USDT.
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
    base === 'BTC' && quote === 'USDT' ? symbol : undefined,
  );
  const list = [{ coin: 'BTC', free: '0.05', assets: '0.05' }];
  // At these prices, the 0.05 BTC are worth 0.05 × 60000 = 3000 USD, enough for the purchase of
  // 100 USDT once converted, while the list has no USDT at all.
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
    of({
      prices: { BTC: { price_in_usd: '60000' }, USDT: { price_in_usd: '1' } },
      // The servers list the spot account as part of the bot account.
      bot_account: { detail: [{ type: 'spot', timestamp: 1, list }] },
    }),
  );
};

test('offers to repeat an unanswered purchase, although the balance is only enough after converting coins', async () => {
  mockBitcoinOnlyBalance();
  SetAppPreferences('spotOrderType', 'MARKET');
  const unansweredOrder = { symbol, side: 'BUY', amount: '100' } as const;
  // The form finds the unanswered order by these keys, so pair, side and amount must match what is
  // typed below.
  const resolveRequest = await simulateLostResponse(
    spotFormLockKey(symbol.symbol),
    dedupeKeyOf(unansweredOrder),
  );
  const Form = () => <SpotOrderForm symbol={symbol} />;
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  await screen.findByRole('button', { name: 'Convert BTC into USDT first' });
  // With the amount of the unanswered order, the form offers a retry, even if that order has used up the balance.
  await user.type(screen.getByRole('textbox', { name: /^Amount/ }), '100');
  await screen.findByRole('button', { name: 'Buy' });
  expect(screen.queryByText(/^Not enough/)).toBeNull();
  // The unanswered order is no longer pending, so the empty balance is certain.
  await resolveRequest();
  await screen.findByRole('button', { name: 'Convert BTC into USDT first' });
});

test.each([
  ['buys', () => <SpotOrderForm symbol={symbol} />],
  [
    'converts',
    () => {
      // `void` keeps the effect from returning a value, which React would take for a cleanup
      // function.
      useEffect(() => void showConversionSheet({ symbol, side: 'buy' }), []);
      return null;
    },
  ],
])('offers to convert other coins to a user without USDT who %s', async (_, Form) => {
  mockBitcoinOnlyBalance();
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  await user.click(await screen.findByRole('button', { name: 'Convert BTC into USDT first' }));
  expect(await screen.findByText(/0\.05 BTC/)).toBeTruthy();
});
