/*
 * Checks that the amount form offers a conversion when the balance is below the minimum but the
 * user holds another coin. Spies supply the trading pair and the balances, the limits are passed
 * in directly, and the form is opened as a page of its own. A tap on the suggestion must then lead
 * to a view with the other coin's balance.
 */
import { act, screen } from '@testing-library/react';
import { of } from 'rxjs';
import { afterEach, expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { discardSheets } from '@/component/sheet/appSheet';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { AmountForm } from './AmountForm';

shareExchangeForTests();
afterEach(() => act(discardSheets));

test('suggests a conversion instead of a deposit if the user has another coin', async () => {
  // Only BTC priced in USDT gives a pair. Any other combination, also the reverse one, gives
  // `undefined`, so the suggestion has to ask in this order.
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockImplementation((base, quote) =>
    base === 'BTC' && quote === 'USDT' ? symbol : undefined,
  );
  // Worth 3,000 USD at the price below (0.05 × 60,000), far more than the minimum of 10 USDT.
  const list = [{ coin: 'BTC', free: '0.05', assets: '0.05' }];
  vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(
    of({
      prices: { BTC: { price_in_usd: '60000' }, USDT: { price_in_usd: '1' } },
      // Despite its name, it contains the spot account, too.
      bot_account: { detail: [{ type: 'spot', timestamp: 1, list }] },
    }),
  );
  // The user has 2 USDT, less than the minimum.
  const limits = { min: new SafeDecimal(10), max: new SafeDecimal(1000), available: new SafeDecimal(2) };
  const Form = () => (
    <AmountForm
      // `String`: the button's text is the amount alone.
      {...{ title: 'Invest', action: String, text: '', maxAmount: 2, hint: '', rows: [] }}
      product={{ product_id: '1', coin: 'USDT' }}
      limits={limits}
      onChange={vi.fn()}
      onSend={vi.fn()}
      onDone={vi.fn()}
    />
  );
  const user = await openPageForTests({ Home: () => 'Home', Form }, 'Form');
  await user.click(await screen.findByRole('button', { name: 'Convert BTC into USDT first' }));
  // The conversion shows the balance of the other coin.
  expect(await screen.findByText(/0\.05 BTC/)).toBeTruthy();
});
