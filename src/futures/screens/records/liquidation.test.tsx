import { CommonActions } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { openPageForTests } from '@/account/views/openPageForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { postCustomOrder } from '@/futures/open/byHand/postOrder';
import { liquidationOf } from '@/futures/records/liquidation';
import { changeFutures } from '@/futures/requests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import FuturesRecordsPage from './FuturesRecordsPage';
import HistoryPositionOrders, { getOrderTypeConfig, lastTradeOf } from './HistoryPositionOrders';

test('the records of a liquidated position tell how it ended, above the orders that had built it', async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  signInForTests(sandbox.origin, signedIn, { isEnableManualAccount: true });
  SymbolDataProvider.init();
  const symbol = 'BTC.PERP/USDT';
  const post = (path: string, data: object) => firstValueFrom(changeFutures(path, { symbol, ...data }));
  await post('/symbol_config/isolated_mode', { isolated_mode: 'ISOLATED' });
  const order = { symbol, side: 'BUY', type: 'MARKET', position_side: 'BOTH', spending: '1000' };
  await firstValueFrom(postCustomOrder(order));
  await sandbox.turn('price', { coin: 'BTC', factor: 0.5 });
  await sandbox.turn('clock', { shift: 5000 });

  const pages = { Home: () => 'Home', FundAllTransactions: FuturesRecordsPage, HistoryPositionOrders };
  const user = await openPageForTests(pages, 'FundAllTransactions');
  await screen.findByText('Liquidated');
  // With one position a pair, its direction has the name of the order that began it.
  await screen.findByText('Buy');
  await user.click(screen.getByRole('button', { name: /^Orders,/ }));
  await screen.findByText('By hand');
  const texts = screen.getAllByText(/^(Liquidated at|Avg. price)$/).map((text) => text.textContent);
  expect(texts).toEqual(['Avg. price', 'Liquidated at', 'Avg. price']);
  const fee = () => screen.getByText('Liquidation fee').parentElement?.textContent;
  await waitFor(() => expect(fee()).toMatch(/fee[\d.]+ USDT$/));

  // A page that was loaded anew knows no more than its address.
  act(() => navigationContainerRef.dispatch(CommonActions.setParams({ order: undefined })));
  expect(screen.queryByText('Liquidation fee')).toBeNull();
  await waitFor(() => expect(fee()).toMatch(/fee[\d.]+ USDT$/));
});

test('an order that has never traded doesn’t hide when the others have', () => {
  const orders = [5, Number.NaN, 3].map((last_trade_timestamp) => ({ last_trade_timestamp }));
  expect(lastTradeOf(orders)).toBe(5);
  expect(lastTradeOf(orders.slice(1, 2))).toBeUndefined();
});

const lost = { isTakeover: true, qty: '3', close_avg_price: '110' };
test.each([
  ['as told', { ...lost, qty_liquidated: '-2', takeoverPrice: '90', liquidationFee: '7' }, '90', '7'],
  ['by what it was worth', { ...lost, qty_liquidated: '-2', amount_liquidated: '200' }, '100', '1'],
  ['by the average price, if nothing was closed before', { ...lost, qty_liquidated: '3' }, '110', '1.65'],
  ['not at all', { ...lost, qty_liquidated: '2' }, undefined, undefined],
])('the price and the fee of a liquidation are known %s', (_, position, price, fee) => {
  expect(liquidationOf(position, '0.005')).toMatchObject({ price, fee });
});

test.each([
  ['TRIGGER', 'tp', 'word_take_profit'],
  ['TRIGGER', 'other', 'system_order'],
  ['TRIGGER', undefined, undefined],
  ['API', 'tp', 'position_order_type_api'],
  [undefined, undefined, undefined],
])('an order from %s with the trigger %s is told as %s', (source, trigger_type, told) => {
  expect(getOrderTypeConfig({ source, trigger_type })).toBe(told);
});
