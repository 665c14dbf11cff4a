import { render, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import { convertToExchangeOrder } from '@/bot/read/convertToExchangeOrder';
import { SheetHost } from '@/component/sheet/SheetHost';
import { pairForTests } from '@/market/catalogue/pairForTests';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import BasketSheet from './BasketSheet';

test('the quote coin can have a share in a running basket bot', async () => {
  // No server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const { value } = SymbolDataProvider.data$;
  const pairs = ['BTC/USDT', 'ETH/USDT'].map((symbol) => pairForTests(symbol));
  const map = new Map(pairs.map((pair) => [pair.symbol, pair]));
  SymbolDataProvider.data$.next({
    ...value,
    spotSymbolData: { ...value.spotSymbolData, map },
    symbolMap: map,
  });
  const portfolio = ['BTC', 'ETH'].map((base) => ({ base, percent: '0.5' }));
  const record = { hm_order_id: '1', hm_order_type: 'smart_rebalance', quote: 'USDT', status: 'open' };
  const order = convertToExchangeOrder({ ...record, hm_order_data: { portfolio } });
  if (!order) throw new Error('This is no basket');
  render(
    <>
      <BasketSheet order={order} onDone={() => {}} />
      <SheetHost />
    </>,
  );
  await userEvent.click(screen.getByRole('button', { name: 'Choose coins' }));
  await userEvent.click(await screen.findByRole('checkbox', { name: 'USDT' }));
  await userEvent.click(screen.getByText(/^Done \(3 of/));
  expect(screen.getByRole('button', { name: 'Less USDT' })).toBeTruthy();
});
