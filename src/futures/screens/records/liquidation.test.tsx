import { CommonActions } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { postCustomOrder } from '@/futures/open/manual/postOrder';
import { liquidationOf } from '@/futures/records/liquidation';
import { changeFutures } from '@/futures/requests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import FuturesRecordsPage from './FuturesRecordsPage';
import HistoryPositionOrders, { getOrderTypeConfig, lastTradeOf } from './HistoryPositionOrders';

test('the records of a liquidated position show the liquidation above its orders', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  SymbolDataProvider.init();
  const symbol = 'BTC.PERP/USDT';
  const post = (path: string, data: object) => firstValueFrom(changeFutures(path, { symbol, ...data }));
  // Only its own margin backs an isolated position, so half the price liquidates it.
  await post('/symbol_config/isolated_mode', { isolated_mode: 'ISOLATED' });
  const order = { symbol, side: 'BUY', type: 'MARKET', position_side: 'BOTH', spending: '1000' };
  await firstValueFrom(postCustomOrder(order));
  await sandbox.simulate('price', { coin: 'BTC', factor: 0.5 });
  // The new price applies from the next second on.
  await sandbox.simulate('clock', { shift: 5000 });

  const pages = { Home: () => 'Home', FundAllTransactions: FuturesRecordsPage, HistoryPositionOrders };
  const user = await openPageForTests(pages, 'FundAllTransactions');
  await screen.findByText('Liquidated');
  // In one-way mode, the side of a position is named like the order that opened it.
  await screen.findByText('Buy');
  await user.click(screen.getByRole('button', { name: /^Orders,/ }));
  await screen.findByText('By hand');
  const texts = screen.getAllByText(/^(Liquidated at|Avg. price)$/).map((text) => text.textContent);
  // One each for the position on the previous page, its liquidation, and the order that opened it.
  expect(texts).toEqual(['Avg. price', 'Liquidated at', 'Avg. price']);
  const fee = () => screen.getByText('Liquidation fee').parentElement?.textContent;
  await waitFor(() => expect(fee()).toMatch(/fee[\d.]+ USDT$/));

  // After a reload, the page has only the parameters of its address.
  act(() => navigationContainerRef.dispatch(CommonActions.setParams({ order: undefined })));
  expect(screen.queryByText('Liquidation fee')).toBeNull();
  await waitFor(() => expect(fee()).toMatch(/fee[\d.]+ USDT$/));
});

test('ignores orders without a trade when finding the last one', () => {
  const orders = [5, Number.NaN, 3].map((last_trade_timestamp) => ({ last_trade_timestamp }));
  expect(lastTradeOf(orders)).toBe(5);
  expect(lastTradeOf(orders.slice(1, 2))).toBeUndefined();
});

/** `qty` is the whole position, `qty_liquidated` the part that was still open at the liquidation. Its sign is ignored. */
const liquidated = { isTakeover: true, qty: '3', close_avg_price: '110' };
test.each([
  [
    'as sent by the server',
    { ...liquidated, qty_liquidated: '-2', takeoverPrice: '90', liquidationFee: '7' },
    '90',
    '7',
  ],
  [
    'derived from the liquidated value',
    { ...liquidated, qty_liquidated: '-2', amount_liquidated: '200' },
    '100',
    '1',
  ],
  [
    'derived from the average price if nothing was closed before',
    { ...liquidated, qty_liquidated: '3' },
    '110',
    '1.65',
  ],
  ['unknown without any of these', { ...liquidated, qty_liquidated: '2' }, undefined, undefined],
])('price and fee of a liquidation: %s', (_, position, price, fee) => {
  // Without a fee from the server, 0.5 % of the value are charged.
  expect(liquidationOf(position, '0.005')).toMatchObject({ price, fee });
});

test.each([
  ['TRIGGER', 'tp', 'word_take_profit'],
  ['TRIGGER', 'other', 'system_order'],
  ['TRIGGER', undefined, undefined],
  ['API', 'tp', 'position_order_type_api'],
  [undefined, undefined, undefined],
])('an order from %s with the trigger %s is labelled %s', (source, trigger_type, label) => {
  expect(getOrderTypeConfig({ source, trigger_type })).toBe(label);
});
