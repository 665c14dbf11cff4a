import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { getAdjustParamsOptionsWithNoReset } from '@/bot/change/adjust/rangeOptions';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import GridFuturesAdjust from './GridFuturesAdjust';

vi.mock('@/bot/change/adjust/rangeOptions', async (load) => ({
  ...(await load<object>()),
  getAdjustParamsOptionsWithNoReset: vi.fn(),
}));
vi.mock('@/bot/change/adjust/adjustFuturesGrid', async (load) => ({
  ...(await load<object>()),
  useAdjustParamsCheckInfo: () => ({ info: { check_result: true }, isLoading: false }),
}));
vi.mock('@/bot/grid/gridQueries', async (load) => ({
  ...(await load<object>()),
  useFeeRate: () => '0.001',
}));
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('keeps a range that is typed while the options for the previous one load', async () => {
  const about = { hm_order_id: '1', hm_order_type: 'future_grid_v4', base: 'BTC.PERP', quote: 'USDT' };
  const data = {
    top: '90000',
    bottom: '50000',
    row: 10,
    trend: 'long',
    leverage: 2,
    quote_investment: '500',
  };
  const order = convertToExchangeOrder({ ...about, status: 'open', hm_order_data: data });
  const grid = order?.exchangeGridV4FuturesOrder;
  if (!grid) throw new Error('This is no futures grid');
  const pair = pairForTests('BTC.PERP/USDT');
  const answer = new Subject<never>();
  vi.mocked(getAdjustParamsOptionsWithNoReset).mockReturnValueOnce(firstValueFrom(answer));
  render(<GridFuturesAdjust {...{ order, grid }} symbol={pair} displayedPair={pair} onDone={() => {}} />);
  const [lowest] = screen.getAllByRole('textbox');
  if (!lowest) throw new Error('Nothing can be typed');
  await userEvent.clear(lowest);
  await userEvent.type(lowest, '48000');
  const next = screen.getByRole('button', { name: 'Next' });
  await userEvent.click(next);
  await userEvent.clear(lowest);
  await userEvent.type(lowest, '45000');
  const way = {
    actionType: 'direct',
    investment: '0',
    extraMargin: '0',
    totalProfit: '0',
    leaderProfitShare: '0',
  };
  const ways = { resetOptions: { optionInfos: [way] }, noResetOptions: null } as never;
  act(() => answer.next(ways));
  await expect.poll(() => next.getAttribute('aria-busy')).toBe('false');
  expect(screen.getAllByRole('textbox')[0]).toHaveProperty('value', '45000');
  vi.mocked(getAdjustParamsOptionsWithNoReset).mockResolvedValueOnce(ways);
  await userEvent.click(next);
  expect(getAdjustParamsOptionsWithNoReset).toHaveBeenLastCalledWith(
    expect.objectContaining({ bottom: '45000' }),
  );
  expect(await screen.findByRole('button', { name: 'Back' })).toBeTruthy();
  // The confirmation shows the range that will be sent.
  expect(screen.getByText('45,000.00 – 90,000.00 USDT')).toBeTruthy();
});
