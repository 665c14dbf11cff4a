/*
 * Checks that mounted record lists follow changes to a running grid, and that `adjustRecordRows`
 * turns records into the expected rows. The first test mounts both list hooks, changes the bot and
 * waits for the new records to appear. The other tests skip the hooks and pass handwritten records
 * straight to `adjustRecordRows`. Where their formatter is `String`, values appear without a coin
 * or rounding.
 */
import { renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { adjustGrid } from '@/bot/change/adjust/adjustFuturesGrid';
import { addFundsParams } from '@/bot/change/position/add';
import {
  gridExchangeForTests,
  ignoreOutcome,
  moveMargin,
  openGrid,
  read,
} from '@/bot/change/runningGridsForTests';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { formatNumber } from '@/network/number/formatNumber';
import { adjustRecordRows } from './adjustmentRows';
import { useAdjustRecordList } from './adjustments';
import { useFetchTransferRecord } from './transfers';

gridExchangeForTests();

test('open record lists show a new change and transfer', async () => {
  const bot = await openGrid();
  const adjusted = renderHook(() => useAdjustRecordList(bot.id, bot.orderType));
  const transfers = renderHook(() => useFetchTransferRecord({ ...bot, type: 'margin' }));
  // The list must have loaded before the change. Otherwise its first load could already contain
  // the new record, and the test would pass without any refresh.
  await waitFor(() => expect(adjusted.result.current.listData).toMatchObject([{ type: 'open' }]));
  await adjustGrid(bot, addFundsParams(bot, { investment: '100' }), ignoreOutcome);
  // The bot is read again because the added funds have changed it since `openGrid`.
  await moveMargin(await read(bot), { direction: 'in', amount: '30' });
  await waitFor(() => {
    // Arrays must match in length and order, so this also rules out duplicates and expects the
    // latest change first.
    expect(adjusted.result.current.listData).toMatchObject([
      { type: 'adjust_params', status: 'success', quote_investment: '100' },
      { type: 'open', quote_investment: '1000' },
    ]);
    expect(transfers.result.current.listData).toMatchObject([
      { direction: 'in', amount: '30', status: 'success' },
    ]);
  });
  const [latest] = adjusted.result.current.listData ?? [];
  if (!latest) throw new Error('There is no record');
  const rowsOf = (record: typeof latest) =>
    adjustRecordRows(bot, record, (value, options) => formatNumber(value, 'en', options));
  expect(rowsOf(latest)[0]).toEqual({ title: 'Investment', value: '100 USDT' });
  // Futures martingales list added margin among their changes, too.
  const added = { ...latest, quote_investment: '0', extra_margin: '30', base_amount: '0' };
  // Compares the whole list: an investment of 0 gives no row, and a `base_amount` of 0 gives no
  // trade rows unless the type is `open`.
  expect(rowsOf(added)).toEqual([{ title: 'Extra margin', value: '30 USDT' }]);
});

test('the record of a coin-margined grid shows prices in the displayed form', () => {
  const bot = convertToExchangeOrder({
    hm_order_id: '1',
    hm_order_type: 'future_grid_v4',
    base: 'USDT.PERP',
    quote: 'BTC',
    status: 'open',
    hm_order_data: { ui_extra_data: JSON.stringify({ mode: 'coin_margin' }) },
  });
  if (!bot) throw new Error('This is no bot');
  const amounts = { quote_investment: '0', extra_margin: '0', base_amount: '0', avg_price: '0.00002' };
  const about = { type: 'adjust_params', status: 'success', create_time: 1, ...amounts };
  // The traded `top` becomes the lowest displayed price. Without a `bottom` there is no highest
  // price, so the last two rows are 50000 and the 20 grids.
  const rows = adjustRecordRows(bot, { ...about, top: '0.00002', row: '20' }, (value) => String(value));
  // 1 ÷ 0.00002.
  expect(rows.slice(-2).map(({ value }) => value)).toEqual(['50000', '20']);
  // Without a position, such as after a liquidation, a grid ends without a trade.
  expect(adjustRecordRows(bot, { ...about, type: 'close', avg_price: '0' }, String)).toEqual([]);
});

// The two types take different paths, `recordedReason` and `additionRejectionText`, which must
// agree on this reason.
test.each(['adjust_params', 'invest_in_trigger'])(
  'a failed change of type %s shows its reason as text',
  (type) => {
    const record = {
      hm_order_id: '1',
      hm_order_type: 'future_grid_v4',
      base: 'BTC.PERP',
      quote: 'USDT',
      hm_order_data: { status: 'running' },
    };
    const bot = convertToExchangeOrder(record);
    if (!bot) throw new Error('This is no bot');
    const amounts = { quote_investment: '0', extra_margin: '0', base_amount: '0', avg_price: '0' };
    const failed = { type, status: 'error', create_time: 1, ...amounts, reason: 'MARGIN_NOT_ENOUGH' };
    const [row] = adjustRecordRows(bot, failed, String);
    expect(row?.value).toBe("The margin isn't enough for this position");
  },
);
