import { act, render, screen } from '@testing-library/react';
import { expect, onTestFinished, test } from 'vitest';
import { transferOrderAPIToUI } from '@/futures/oneClick/OneClickOrder';
import { SymbolDataProvider } from '@/market/catalogue/SymbolDataProvider';
import { syncServerTime } from '@/network/clock/now';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { startSandbox } from '../../../../../sandbox/startSandbox';
import { MarketStepCard } from './MarketStepCard';
import { StartingPositionCard } from './StartingPositionCard';

/** A coin-margined position that is still being opened: 0.5 BTC are left to trade. */
const openingPosition = (record: object) =>
  transferOrderAPIToUI({
    hm_order_id: '1',
    status: 'open',
    side: 'SELL',
    base: 'USDT.PERP',
    quote: 'BTC',
    position_qty: '25000',
    open_position_remain_quote_amount: '0.5',
    ...record,
  });

const loadMarkets = async () => {
  const sandbox = await startSandbox();
  onTestFinished(() => sandbox.close());
  setDependenciesForTests(sandbox.origin, signedIn);
  SymbolDataProvider.init();
  await expect.poll(() => SymbolDataProvider.getSymbol('USDT.PERP', 'BTC')).toBeTruthy();
};

test('estimates no remaining time if nothing was filled for some seconds', async () => {
  await loadMarkets();
  onTestFinished(() => syncServerTime(Date.now()));
  /** `left`: quantity that is still to be closed. */
  const closingCard = (left: string) => {
    const order = { hm_order_id: '1', status: 'open', side: 'BUY', base: 'BTC.PERP', quote: 'USDT' };
    const progress = { qty_long: '0.5', qty_short: `${Number(left) - 0.5}`, slippage: '0.005' };
    return <MarketStepCard order={transferOrderAPIToUI({ ...order, ...progress })} step="close" isActive />;
  };
  const { rerender } = render(closingCard('0.2'));
  expect(await screen.findByText('1s')).toBeTruthy();
  // After 10 seconds without a fill, the price has probably left the slippage limit.
  act(() => syncServerTime(Date.now() + 10_000));
  expect(screen.queryByText('1s')).toBeNull();
  // Another 0.1 is filled.
  rerender(closingCard('0.1'));
  expect(screen.getByText('1s')).toBeTruthy();
});

test('shows the progress of a coin-margined position in the coin, not in dollars', async () => {
  await loadMarkets();
  const order = openingPosition({ active_position_avg_price: '0.00002' });
  const { rerender } = render(<MarketStepCard order={order} step="open" isActive={false} />);
  // 25,000 dollars at 0.00002 BTC are filled, and 0.5 BTC are left.
  expect(screen.getByText('0.5 of 1 BTC')).toBeTruthy();

  // Before the first trade, the size is estimated from the order book, which is only loaded with `isActive`.
  rerender(<MarketStepCard order={openingPosition({ position_qty: '0' })} step="open" isActive />);
  expect(await screen.findByText(/^0 of 0\.(5|49)\d* BTC$/)).toBeTruthy();
});

test('the investment of a starting position includes its additional margin', () => {
  setDependenciesForTests('http://127.0.0.1');
  const order = { hm_order_id: '1', status: 'open', side: 'BUY', base: 'BTC.PERP', quote: 'USDT' };
  const margins = { quote_invest: '100', transfer_in: '25' };
  render(<StartingPositionCard order={transferOrderAPIToUI({ ...order, ...margins })} />);
  expect(screen.getByText('125.00 USDT')).toBeTruthy();
});
