/*
 * Drives the futures grid form through both of its steps while the test itself decides when the
 * options arrive. The request for a lower limit of 48,000 stays pending until a `Subject` emits,
 * and by then the field already holds 45,000. The late answer must leave the form and the typed
 * value alone. A second press of "Next" must then request options for 45,000 and lead to the
 * confirmation.
 */
import { act, render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { firstValueFrom, Subject } from 'rxjs';
import { beforeEach, expect, test, vi } from 'vitest';
import { getAdjustParamsOptionsWithNoReset } from '@/bot/change/adjust/rangeOptions';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import GridFuturesAdjust from './GridFuturesAdjust';

// Called after a press of "Next" to load the options for the typed range. The test decides when they arrive.
vi.mock('@/bot/change/adjust/rangeOptions', async (load) => ({
  ...(await load<object>()),
  getAdjustParamsOptionsWithNoReset: vi.fn(),
}));
// The server accepts every range.
vi.mock('@/bot/change/adjust/adjustFuturesGrid', async (load) => ({
  ...(await load<object>()),
  // Without an `info` object, the form keeps "Next" disabled and its press handler returns before
  // it loads anything.
  useAdjustParamsCheckInfo: () => ({ info: { check_result: true }, isLoading: false }),
}));
vi.mock('@/bot/grid/feeRate', async (load) => ({
  ...(await load<object>()),
  // The form calculates the profit per grid only if it has a fee. Without one, the range check
  // gets `undefined` for it.
  useFeeRate: () => '0.001',
}));
// No server listens at this address.
beforeEach(() => setDependenciesForTests('http://127.0.0.1:9'));

test('keeps a range that is typed while the options for the previous one load', async () => {
  const record = { hm_order_id: '1', hm_order_type: 'future_grid_v4', base: 'BTC.PERP', quote: 'USDT' };
  const data = {
    top: '90000',
    bottom: '50000',
    row: 10,
    trend: 'long',
    leverage: 2,
    quote_investment: '500',
  };
  const order = convertToExchangeOrder({ ...record, status: 'open', hm_order_data: data });
  const grid = order?.exchangeGridV4FuturesOrder;
  if (!grid) throw new Error('This is no futures grid');
  const pair = pairForTests('BTC.PERP/USDT');
  const optionsResponse = new Subject<never>();
  // `firstValueFrom` settles with the first emission, so one `next` below is enough to end the
  // loading. "Once" limits this pending answer to the first press.
  vi.mocked(getAdjustParamsOptionsWithNoReset).mockReturnValueOnce(firstValueFrom(optionsResponse));
  render(
    <GridFuturesAdjust order={order} grid={grid} symbol={pair} displayedPair={pair} onDone={() => {}} />,
  );
  const [lowerLimit] = screen.getAllByRole('textbox');
  if (!lowerLimit) throw new Error('Nothing can be typed');
  await userEvent.clear(lowerLimit);
  await userEvent.type(lowerLimit, '48000');
  const nextButton = screen.getByRole('button', { name: 'Next' });
  await userEvent.click(nextButton);
  await userEvent.clear(lowerLimit);
  await userEvent.type(lowerLimit, '45000');
  const option = {
    actionType: 'direct',
    investment: '0',
    extraMargin: '0',
    totalProfit: '0',
    leaderProfitShare: '0',
  };
  // `noResetOptions` only exist for grids with a loss, which could keep their original investment.
  const loadedOptions = { resetOptions: { optionInfos: [option] }, noResetOptions: null } as never;
  // These options still belong to the lower limit of 48,000.
  act(() => optionsResponse.next(loadedOptions));
  // The promise settles asynchronously, so the end of loading has to be polled. The next check
  // would prove nothing while the button is still busy.
  await expect.poll(() => nextButton.getAttribute('aria-busy')).toBe('false');
  expect(screen.getAllByRole('textbox')[0]).toHaveProperty('value', '45000');
  // This has to be set up before the click, because the press requests the options at once.
  vi.mocked(getAdjustParamsOptionsWithNoReset).mockResolvedValueOnce(loadedOptions);
  await userEvent.click(nextButton);
  expect(getAdjustParamsOptionsWithNoReset).toHaveBeenLastCalledWith(
    expect.objectContaining({ bottom: '45000' }),
  );
  expect(await screen.findByRole('button', { name: 'Back' })).toBeTruthy();
  // The confirmation shows the range that will be sent.
  expect(screen.getByText('45,000.00 – 90,000.00 USDT')).toBeTruthy();
});
