import { firstValueFrom, from, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { Network } from '@/network/request/Network';
import { transferableFundsOf } from './transferableFundsOf';

const basket = {
  total_invest: '100',
  current_quote_amount: '0',
  portfolio: [{ base: 'BTC', percent: '1', current_base_amount: '1' }],
};
const arbitrage = {
  swap_base: 'BTC.PERP',
  swap_quote: 'USDT',
  investment: '100',
  spot_position: '1',
  leverage: '2',
};
test.each([
  // 100, minus the minimum of 10 with a reserve of 10%.
  ['smart_rebalance', basket, '89'],
  // At most 90% of an arbitrage can be withdrawn.
  ['fsa', arbitrage, '90'],
])(
  'the maximum withdrawal from %s is unknown without its minimum investment',
  async (type, data, maxWithdrawal) => {
    // No server listens at this address.
    setDependenciesForTests('http://127.0.0.1:9');
    // `WireTicker` explains the field names.
    const prices = ['BTC', 'BTC.PERP'].map((b) => ({ e: 'velkor.v2', b, q: 'USDT', p: 100, u: 100, c: 0 }));
    getTickerSocket().handleTickerData(prices);
    const bot = convertToExchangeOrder({
      hm_order_id: type,
      hm_order_type: type,
      base: 'BTC',
      quote: 'USDT',
      status: 'open',
      hm_order_data: data,
    });
    if (!bot) throw new Error('It can not be read');
    botOrders.put([bot]);
    const fetchMaxWithdrawal = () => firstValueFrom(from(transferableFundsOf(bot)?.requestMax?.() ?? []));
    // The response to the request for the minimum investment, at first without a minimum.
    const post = vi.spyOn(Network, 'post').mockReturnValue(of({}));
    expect(await fetchMaxWithdrawal()).toBeUndefined();
    post.mockReturnValue(of({ min_investment: '10' }));
    expect(await fetchMaxWithdrawal()).toBe(maxWithdrawal);
  },
);

test('a coin-margined arbitrage keeps its minimum investment, even if its contracts would allow a higher withdrawal', async () => {
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: 'BTC.CMSWAP', q: 'USD', p: 100, u: 100, c: 0 }]);
  const bot = convertToExchangeOrder({
    hm_order_id: 'cm',
    hm_order_type: 'cm_fsa',
    base: 'BTC',
    quote: 'USDT',
    status: 'open',
    // 8 BTC at a price of 100 are 8 contracts of 100 dollars.
    hm_order_data: { swap_base: 'BTC.CMSWAP', swap_quote: 'USD', investment: '700', swap_position: '-8' },
  });
  const funds = bot && transferableFundsOf(bot);
  // Two contracts must remain, so 6 of 8 could be closed: 75% of the investment, or 525. But the app's minimum investment for BTC
  // arbitrages is 200, which leaves 500.
  expect(await firstValueFrom(from(funds?.requestMax?.() ?? []))).toBe('500');
});
