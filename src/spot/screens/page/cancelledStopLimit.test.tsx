import { firstValueFrom, map, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { shareExchangeForTests } from '@/account/state/shareExchangeForTests';
import { verifyOrder } from '@/account/verification/order/verifyOrder';
import * as lists from '@/bot/list/findBotByRequest';
import { spotPairForTests as symbol } from '@/market/catalogue/pairForTests';
import { querySymbolTicker } from '@/market/ticker/askTickers';
import { SetAppPreferences } from '@/order/choices/appPreferences';
import { submitStopLimit } from './submitStopLimit';

const { simulate } = shareExchangeForTests();

// The response is lost, and the order is cancelled before the app finds it.
test.each([
  ['0', { status: 'rejected', error: { code: 'ORDER_UNTRADED' } }],
  ['0.004', { status: 'accepted' }],
])(
  'after a fill of %s BTC, a cancelled stop-limit order has the outcome %o',
  async (filled_amount, outcome) => {
    SetAppPreferences('spotTradeOrder', false);
    const { findBotByRequest } = lists;
    vi.spyOn(lists, 'findBotByRequest').mockImplementation((...request) =>
      findBotByRequest(...request).pipe(
        map((found) => {
          if (!found) return undefined;
          const originOrderData = { ...found.originOrderData, hm_order_data: { filled_amount } };
          return { ...found, originOrderData, isRunning: false, state: 'canceled' } as const;
        }),
      ),
    );
    await simulate('faults', { path: '/TRADE_HOST/orders/stop_limit_pro/', kind: 'lostResponse', times: 1 });
    const price = await firstValueFrom(querySymbolTicker('BTC', 'USDT'));
    const order = {
      symbol,
      side: 'SELL',
      amount: '0.01',
      trigger: (price * 0.97).toFixed(2),
      price: (price * 0.96).toFixed(2),
    } as const;
    const options = { askUserToVerify: verifyOrder, mayTrade: () => of(true), clearForm: () => {} };
    expect(await submitStopLimit(order, options)).toMatchObject(outcome);
    vi.restoreAllMocks();
  },
);
