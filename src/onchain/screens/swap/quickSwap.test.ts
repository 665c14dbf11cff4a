import { of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import * as toasts from '@/component/toast/toast';
import { setDependenciesForTests } from '@/network/dependency/setDependenciesForTests';
import { queries } from '@/network/query/queries';
import { Network } from '@/network/request/Network';
import { operationKinds } from '@/onchain/operations/operationKinds';
import { ETH_ADDRESS, toToken } from '@/onchain/records/tokens';
import { defaultSwapSettings } from '@/onchain/swap/settings';
import { recallQuickSwap as runQuickSwap } from './quickSwap';

const run = vi.hoisted(() => vi.fn());
vi.mock('@/onchain/screens/operations/runOperation', () => ({ runOperation: run }));

const eth = toToken({ token_address: ETH_ADDRESS, symbol: 'ETH', decimals: 18 });
const coin = toToken({ token_address: `0x${'12'.repeat(20)}`, symbol: 'FROG', decimals: 6 });
/** Response to all requests, each of which reads its own fields. */
const response = {
  tokens: [],
  balance: '655',
  slippage: '1',
  approve_status: 'approved',
  base_fee: '50000000000',
  priority_fee: '2000000000',
  out_amount: '1000',
  min_out_amount: '990',
  gas_limit: '150000',
};

// If the response to a sale was lost, the user taps "Sell 50%" again. That must not sell half of the rest.
test('treats a second sale of 50% as a retry, although the first one has reduced the balance', async () => {
  setDependenciesForTests('http://localhost');
  vi.spyOn(Network, 'get').mockImplementation(() => of({ ...response }));
  vi.spyOn(Network, 'post').mockImplementation(() => of({ ...response }));
  const quickSwapAt = async (balance: string, isBuy = false) => {
    response.balance = balance;
    // Otherwise, the balance of the last call would be cached.
    await queries.drop(['onchain']);
    await runQuickSwap({
      ...(isBuy ? { fromCoin: eth, toCoin: coin } : { fromCoin: coin, toCoin: eth }),
      isBuy,
      settings: defaultSwapSettings,
      quickSetting: { buyAmount: '0.01', sellPercent: '50' },
      isStillWaiting: () => true,
    });
    // The swap that would be confirmed and sent.
    const choice = run.mock.lastCall?.[1];
    return { amount: choice.quote.in_amount, dedupeKey: operationKinds.swap.dedupeBy(choice) };
  };
  const [firstSale, secondSale] = [await quickSwapAt('655'), await quickSwapAt('327.5')];
  // 50% of the balances, in units of a token with 6 decimals.
  expect([firstSale.amount, secondSale.amount]).toEqual(['327500000', '163750000']);
  // Sales are identified by their percentage.
  expect(secondSale.dedupeKey).toEqual(firstSale.dedupeKey);
  // Purchases are identified by their fixed amount: 0.01 ETH in wei.
  expect((await quickSwapAt('655', true)).dedupeKey).toContain(`1${'0'.repeat(16)}`);
});

test.each([
  [
    'the balance is empty, although there is a warning',
    { balance: '0', is_liquidity_sufficient: false },
    coin,
    'trade_wallet_error_40010400_insufficient_balance',
  ],
  ['the balance is unknown', { balance: undefined }, coin, 'onchain_error'],
  // 50% of less than two tokens is rounded down to 0.
  ['the decimals are unknown', { balance: '1.5' }, { ...coin, decimals: undefined }, 'onchain_no_decimals'],
])('explains why nothing can be sold if %s', async (_, balance, fromCoin, text) => {
  setDependenciesForTests('http://localhost');
  const shownToast = vi.spyOn(toasts, 'toast').mockReturnValue();
  vi.spyOn(Network, 'get').mockImplementation(() => of({ ...response, ...balance }));
  vi.spyOn(Network, 'post').mockImplementation(() => of({ ...response, ...balance }));
  await queries.drop(['onchain']);
  await runQuickSwap({
    fromCoin,
    toCoin: eth,
    isBuy: false,
    settings: defaultSwapSettings,
    quickSetting: { buyAmount: '0.01', sellPercent: '50' },
    isStillWaiting: () => true,
  });
  // This test loads no texts, so the toast shows the id.
  expect(shownToast.mock.lastCall?.[0]).toBe(text);
});

test('warns before an approval that leaves too little ETH for the sale', async () => {
  setDependenciesForTests('http://localhost');
  // Approval and sale cost 0.0078 ETH each.
  const shortage = { approve_status: 'unapproved', balance: '0.01' };
  vi.spyOn(Network, 'get').mockImplementation(() => of({ ...response, ...shortage }));
  vi.spyOn(Network, 'post').mockImplementation(() => of({ ...response, ...shortage }));
  await queries.drop(['onchain']);
  await runQuickSwap({
    fromCoin: coin,
    toCoin: eth,
    isBuy: false,
    settings: defaultSwapSettings,
    quickSetting: { buyAmount: '0.01', sellPercent: '50' },
    isStillWaiting: () => true,
  });
  const warning = { message: 'trade_wallet_swap_gas_fee_over_eth_balance', isDangerous: true };
  expect(run).toHaveBeenLastCalledWith('approve', expect.anything(), { warnings: [warning] });
});
