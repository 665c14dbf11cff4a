import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { appendLeg } from './appendLeg';

const { leg } = vi.hoisted(() => ({
  leg: {
    tab: 'short' as const,
    isOwn: true,
    range: { bottom: '30000', top: '150000', row: '10' },
    gridType: 'arithmetic',
    leverage: 2,
    invest: '250',
  },
}));
vi.mock('@/component/alert/ask', async (load) => ({ ...(await load<object>()), ask: () => of(leg) }));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: vi.fn(() => of(true)) }));

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('a running hedge gets the grid that it lacks', async () => {
  const pair = { base: 'BTC.PERP', quote: 'USDT' };
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(pairForTests('BTC.PERP/USDT'));
  const { invest: quote_investment, range, gridType: grid_type, leverage } = leg;
  const long = { ...pair, ...range, row: 10, grid_type, leverage, quote_investment, trend: 'long' };
  const type = 'future_hedge_grid';
  const { orderId: id = '' } = await firstValueFrom(createOrder({ gridProParam: { type, ...pair, long } }));
  const read = async () => {
    const bot = await firstValueFrom(readBot({ id, orderType: type }));
    if (!bot) throw new Error('There is no hedge');
    return bot;
  };
  const [bot, before] = [await read(), await availableUsdt()];
  // Nothing begins at a price that nobody knows.
  await appendLeg(bot, 'short');
  expect(confirmBot).not.toHaveBeenCalled();
  const p = Number(await firstValueFrom(queryCurrentPrice(pair.base, pair.quote)));
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: pair.base, q: pair.quote, p, u: p, c: 0 }]);
  await appendLeg(bot, 'short');
  const { long: kept, short } = (await read()).exchangeGridV4FuturesHedgeGridOrder ?? {};
  expect([kept?.isRunning, short?.isRunning, short?.quote_investment]).toEqual([true, true, 250]);
  expect(before - (await availableUsdt())).toBeCloseTo(250, 6);

  // Both stand on the same money: where they end is told before, for the old one, too.
  const rows = vi.mocked(confirmBot).mock.calls[0]?.[0].rows ?? [];
  const told = String(rows.find(({ title }) => title === 'Liquidation price')?.value);
  const [up, down] = told.split('\n').map((line) => Number(line.replaceAll(/[^\d.]/g, '')) || 0);
  const isAsTold = (now: string | undefined, then = 0) => Math.abs(Number(now) - then) <= then * 0.01;
  expect(told).toMatch(/\d/);
  expect(isAsTold(short?.estimate_liquidation_price_up, up)).toBe(true);
  expect(isAsTold(kept?.estimate_liquidation_price_down, down)).toBe(true);
});
