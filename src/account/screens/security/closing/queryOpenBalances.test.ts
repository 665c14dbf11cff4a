import { firstValueFrom, of } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { toWalletInfo } from '@/onchain/records/ownWallet';
import { WalletAccountService } from '@/onchain/requests';
import { AssetAPILib } from '@/wallet/balances/AssetAPILib';
import { readBalances } from '@/wallet/balances/readBalances';
import { toTransaction, type WalletTransaction } from '@/wallet/terms';
import { demoAccount } from '../../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { findOpenBalances, queryOpenBalances } from './queryOpenBalances';

const history = vi.hoisted(() => ({ deposits: [] as WalletTransaction[] }));
vi.mock(import('@/wallet/coins/assetApi'), async (importOriginal) => {
  const { AssetAPIImpl } = await importOriginal();
  class WithDeposits extends AssetAPIImpl {
    override fetchDepositWithdrawHistoryV2 = () => of(history.deposits);
  }
  return { AssetAPIImpl: WithDeposits };
});

const spot = (fields: object) => ({
  total_in_usdt: '0',
  bot_account: { detail: [{ type: 'spot', total_in_usdt: '0', list: [], ...fields }] },
});
const read = (response: unknown) => findOpenBalances(readBalances(response));

test('finds all balances, also tiny, unpriced and negative ones', () => {
  // Coins with a balance of 0 don't count.
  expect(read(spot({ list: [{ coin: 'BTC', assets: '0', debts: '0' }] }))).toEqual([]);
  // Values are rounded up, so that no balance appears as 0.
  expect(read(spot({ total_in_usdt: '0.0000001' }))).toMatchObject([{ kind: 'spot', value: '0.01' }]);
  // Without a price, the value is unknown.
  expect(read(spot({ list: [{ coin: 'NEW', assets: '5' }] }))).toMatchObject([{ value: Number.NaN }]);
  const futures = { detail: [{ type: 'position', title: 'Futures', total_in_usdt: '-3.5', list: [] }] };
  expect(read({ ...spot({}), trader_account: futures })).toEqual([
    { kind: 'future', title: 'Futures', value: '-3.50' },
  ]);
});

test.each([
  ['nothing', {}],
  ['a missing total', { ...spot({}), total_in_usdt: undefined }],
  ['a total that no group explains', { ...spot({}), total_in_usdt: '100000' }],
  ['a group without numbers', spot({ total_in_usdt: null, list: [{ coin: 'BTC' }] })],
  ['no spot account', { total_in_usdt: '0', trader_account: { detail: [] } }],
  ['an account that the server could not load', { ...spot({}), circuit_breaker_tag: ['trader_account'] }],
])('throws instead of reporting an empty account if the response has %s', (_, response) => {
  expect(() => read(response)).toThrow('could not be loaded');
});

test.each([
  // USDT in the spot account, total of the on-chain wallet, status of a deposit, balances that prevent the closing.
  ['0.00000043', '0', 'CONFIRMED', []],
  ['0', '500', 'CONFIRMED', ['onchain']],
  ['1', '0.99', 'CONFIRMED', ['spot']],
  ['0', 'NaN', 'CONFIRMED', ['onchain']],
  ['0', '0', 'NOTIFIED', ['deposit']],
])(
  'with %s USDT, %s on-chain and a %s deposit, %j must be empty first',
  async (usdt, total_usd, status, kinds) => {
    const deposit = toTransaction({ id: '1', type: 'deposit', currency: 'BTC', amount: '0.02', status });
    history.deposits = [deposit];
    const snapshot = readBalances({ ...spot({ total_in_usdt: usdt }), total_in_usdt: usdt });
    vi.spyOn(AssetAPILib, 'getBalancesFull').mockReturnValue(of(snapshot));
    vi.spyOn(WalletAccountService, 'getWalletInfo').mockReturnValue({
      key: ['wallet', total_usd],
      queryFn: () => of(toWalletInfo({ total_usd })),
    });
    const openBalances = await firstValueFrom(queryOpenBalances('en'));
    expect(openBalances.map(({ kind }) => kind)).toEqual(kinds);
    vi.restoreAllMocks();
    history.deposits = [];
  },
);

const sandbox = accountServersForTests({ ...signedIn, getAccessToken: () => of(demoAccount.awsToken) });

// Simulated by the sandbox: all responses contain missing, empty or unknown values, or numbers as texts.
test.each(['swappedTypes', 'missingNumbers', 'nullNumbers', 'missing', 'nulls', 'unknownValues', 'empty'])(
  'never reports an account with balances as empty while servers respond with %s',
  async (kind) => {
    await sandbox.simulate('responses', { kind });
    const result = await firstValueFrom(queryOpenBalances('en')).catch(() => 'unknown');
    expect(result).not.toEqual([]);
  },
);
