import { render, screen } from '@testing-library/react';
import { EMPTY, firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { exchangeForTests } from '@/account/state/exchangeForTests';
import { readBot } from '@/bot/change/readBot';
import { createOrder } from '@/bot/create/createOrder';
import { botOrders } from '@/bot/live/botOrders';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { confirmBot } from '@/bot/screens/create/confirmBot';
import { showQuestion } from '@/component/alert/showQuestion';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { queryCurrentPrice } from '@/market/ticker/askTickers';
import { getTickerSocket } from '@/market/ticker/tickerSocket';
import { availableUsdt } from '@/wallet/balances/balancesForTests';
import { appendLeg } from './appendLeg';

/** Settings of the second grid, as its sheet returns them. The first grid uses the same ones. */
const { leg } = vi.hoisted(() => ({
  leg: {
    tab: 'short' as const,
    isCustom: true,
    range: { bottom: '30000', top: '150000', row: '10' },
    gridType: 'arithmetic',
    leverage: 2,
    invest: '250',
  },
}));
vi.mock('@/component/alert/showQuestion', async (load) => ({
  ...(await load<object>()),
  showQuestion: vi.fn(() => of(leg)),
}));
vi.mock('@/bot/screens/create/confirmBot', () => ({ confirmBot: vi.fn(() => of(true)) }));

exchangeForTests({ startTime: Date.UTC(2026, 5, 1) });

test('adds the missing grid to a running hedge', async () => {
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
  const [bot, initialBalance] = [await read(), await availableUsdt()];
  // Fails before the confirmation, as the app has no current price yet.
  await appendLeg(bot, 'short');
  expect(confirmBot).not.toHaveBeenCalled();
  const p = Number(await firstValueFrom(queryCurrentPrice(pair.base, pair.quote)));
  // Ticker in the format of the server: `b` and `q` are the pair, `p` is the price, `u` the price in dollars, `c` the change.
  getTickerSocket().handleTickerData([{ e: 'velkor.v2', b: pair.base, q: pair.quote, p, u: p, c: 0 }]);
  const displayedLiquidation = () => {
    const { rows } = vi.mocked(confirmBot).mock.lastCall?.[0] ?? {};
    return String(rows?.find(({ title }) => title === 'Liquidation price')?.value);
  };
  // The estimate can't include the loss of the existing grid.
  const hedge = bot.exchangeGridV4FuturesHedgeGridOrder;
  const losing = { ...hedge, long: hedge?.long && { ...hedge.long, margin_balance: 150 } };
  botOrders.put([Object.assign(await read(), { exchangeGridV4FuturesHedgeGridOrder: losing })]);
  vi.mocked(confirmBot).mockReturnValueOnce(of(false));
  await appendLeg(bot, 'short');
  expect(displayedLiquidation()).toBe('--');
  botOrders.put([bot]);
  await appendLeg(bot, 'short');
  const { long: existing, short } = (await read()).exchangeGridV4FuturesHedgeGridOrder ?? {};
  expect([existing?.isRunning, short?.isRunning, short?.quote_investment]).toEqual([true, true, 250]);
  expect(initialBalance - (await availableUsdt())).toBeCloseTo(250, 6);

  // Both grids share their margin, so the confirmation includes the new liquidation price of the existing one.
  const displayedPrices = displayedLiquidation();
  // The liquidation price above the current price is that of the short grid, the one below that of the long grid.
  const [up, down] = displayedPrices.split('\n').map((line) => Number(line.replaceAll(/[^\d.]/g, '')) || 0);
  // The displayed prices are estimates.
  const isAsDisplayed = (actual: string | undefined, displayed = 0) =>
    Math.abs(Number(actual) - displayed) <= displayed * 0.01;
  expect(displayedPrices).toMatch(/\d/);
  expect(isAsDisplayed(short?.estimate_liquidation_price_up, up)).toBe(true);
  expect(isAsDisplayed(existing?.estimate_liquidation_price_down, down)).toBe(true);
});

test('shows the balance of the lead bot for a second grid in one of its hedges', async () => {
  vi.spyOn(SymbolDataProvider, 'getSymbol').mockReturnValue(pairForTests('BTC.PERP/USDT'));
  const record = { base: 'BTC.PERP', quote: 'USDT', status: 'open' };
  const [leadBot, hedge] = [
    { hm_order_id: '1', hm_order_type: 'copy_bot', hm_order_data: { usable_quote_amount: '73' } },
    {
      hm_order_id: '2',
      hm_order_type: 'future_hedge_grid',
      copy_bot_order_id: '1',
      hm_order_data: { long: { leverage: 2 } },
    },
  ].map((bot) => convertToExchangeOrder({ ...record, ...bot }));
  if (!leadBot || !hedge) throw new Error('There is no hedge');
  botOrders.put([leadBot]);
  vi.mocked(showQuestion).mockReturnValueOnce(EMPTY);
  await appendLeg(hedge, 'short');
  const [, content] = vi.mocked(showQuestion).mock.lastCall ?? [];
  render(content?.({ answer: vi.fn(), answerWith: vi.fn(), close: vi.fn() }));
  expect(await screen.findByText('73.00 USDT')).toBeTruthy();
});
