import { act, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom } from 'rxjs';
import { expect, test } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { dispatch } from '@/base/store/store';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import * as open from '@/bot/screens/change/openers';
import { discardSheets } from '@/component/sheet/appSheet';
import { SheetsForTests } from '@/component/sheet/SheetsForTests';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { getTickerSocket } from '@/market/ticker/tickerSocket';

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('accepts the minimum investment that the sheet shows, and any margin', async () => {
  // Quantity and value: `amount` and `cost` of limit orders, `dumping` of market sells and `spending` of market buys.
  const limit = { amount: { min: '1' }, dumping: { min: '1' }, cost: { min: '5' }, spending: { min: '5' } };
  const symbols = ['XRP/USDT', 'XRP.PERP/USDT'].map((name) => pairForTests(name, { precision: 4, limit }));
  SymbolDataProvider.data$.next({
    ...SymbolDataProvider.data$.value,
    allSymbols: symbols,
    symbolMap: new Map(symbols.map((pair) => [pair.symbol, pair])),
  });
  const apiKey = { exchange: 'velkor', key_id: '1', alias: '' };
  dispatch(AccountAction.init, { userId: '10000001', isInitialized: true, accounts: [], apiKey });
  // Tickers in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in US dollars, `c` the change.
  const prices = ['XRP', 'XRP.PERP'].map((b) => ({
    e: 'velkor.v2',
    b,
    q: 'USDT',
    p: 2.3457,
    u: 2.3457,
    c: 0,
  }));
  getTickerSocket().handleTickerData(prices);
  // An arbitrage bot, which buys XRP and sells the same amount of its perpetual.
  const { orderId: id = '', orderType = '' } = await firstValueFrom(
    createOrder({
      fsaParams: {
        type: 'fsa',
        spotBase: 'XRP',
        spotQuote: 'USDT',
        swapBase: 'XRP.PERP',
        swapQuote: 'USDT',
        investment: '1000',
        leverage: 3,
        price_diff_limit: '-0.01',
      },
    }),
  );
  const bot = await firstValueFrom(readBot({ id, orderType }));
  if (!bot) throw new Error('The bot was not created');
  render(<SheetsForTests />);

  act(() => open.showMoney(bot, { direction: 'in' }));
  const field = await screen.findByRole('textbox');
  // Too little, so that the sheet shows the minimum.
  await userEvent.type(field, '1');
  const message = await screen.findByText(/At least [\d.]+ USDT/);
  const [minimum = ''] = /[\d.]+/.exec(message.textContent) ?? [];
  await userEvent.clear(field);
  await userEvent.type(field, minimum);
  await waitFor(() => expect(screen.queryByText(/At least/)).toBeNull());
  const add = () => screen.getByRole('button', { name: /^Add [\d.]+ USDT/ });
  await waitFor(() => expect(add()).toHaveProperty('disabled', false));

  // Margin has no minimum.
  act(discardSheets);
  act(() => open.showMoney(bot, { direction: 'in', of: 'margin' }));
  await userEvent.type(await screen.findByRole('textbox'), '1');
  await waitFor(() => expect(add()).toHaveProperty('disabled', false));
});
