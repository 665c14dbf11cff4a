import { CommonActions } from '@react-navigation/native';
import { act, screen, waitFor } from '@testing-library/react';
import { firstValueFrom } from 'rxjs';
import { expect, onTestFinished, test } from 'vitest';
import { signInForTests } from '@/account/state/signInForTests';
import { navigationContainerRef } from '@/base/route/navigation';
import { openPageForTests } from '@/account/views/openPageForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { signedIn } from '../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../sandbox/startSandbox';
import { changeFutures } from '../../account/requests';
import { postCustomOrder } from '../../open/postOrder';
import FuturesRecordsPage from './FuturesRecordsPage';
import HistoryPositionOrders, { getOrderTypeConfig } from './HistoryPositionOrders';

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
  await user.click(await screen.findByText('Long · Liquidated'));
  await screen.findByText('By hand');
  const texts = screen.getAllByText(/^(Liquidated at|Average price)$/).map((text) => text.textContent);
  expect(texts).toEqual(['Liquidated at', 'Average price']);
  const fee = () => screen.getByText('Liquidation fee').parentElement?.textContent;
  await waitFor(() => expect(fee()).toMatch(/fee[\d.]+ USDT$/));

  // A page that was loaded anew knows no more than its address.
  act(() => navigationContainerRef.dispatch(CommonActions.setParams({ order: undefined })));
  expect(screen.queryByText('Liquidation fee')).toBeNull();
  await waitFor(() => expect(fee()).toMatch(/fee[\d.]+ USDT$/));
});

test.each([
  ['TRIGGER', 'tp', 'futures_take_profit'],
  ['TRIGGER', 'other', 'system_order'],
  ['TRIGGER', undefined, undefined],
  ['API', 'tp', 'position_order_type_api'],
  [undefined, undefined, undefined],
])('an order from %s with the trigger %s is told as %s', (source, trigger_type, told) => {
  expect(getOrderTypeConfig({ source, trigger_type })).toBe(told);
});
