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
  // The sheet needs no responses here, so no server listens at this address.
  setDependenciesForTests('http://127.0.0.1:9');
  const { value } = SymbolDataProvider.data$;
  // The picker offers the coins of these pairs, and the quote coin.
  const pairs = ['BTC/USDT', 'ETH/USDT'].map((symbol) => pairForTests(symbol));
  const map = new Map(pairs.map((pair) => [pair.symbol, pair]));
  SymbolDataProvider.data$.next({
    ...value,
    spotSymbolData: { ...value.spotSymbolData, map },
    symbolMap: map,
  });
  // In records, `percent` is a fraction: 0.5 is 50%.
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
  // Now BTC, ETH and USDT are selected.
  await userEvent.click(screen.getByText(/^Done \(3 of/));
  // Each coin of the basket has a button that reduces its share.
  expect(screen.getByRole('button', { name: 'Less USDT' })).toBeTruthy();
});
