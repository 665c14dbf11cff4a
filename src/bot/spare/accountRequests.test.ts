/*
 * Runs the adapter's requests for balances, deposits and conversions against a sandbox whose clock
 * the tests can move. The tests share one `api` and one `sandbox`, so they compare the USDT
 * balance with a reading from earlier in the same test instead of a fixed number. `testResponses`
 * covers single answers, and the longer tests follow money through several requests.
 */
import { expect, test } from 'vitest';
import { day } from '@/network/clock/spans';
import { anyNumber, get, listWith, testResponses, tradeApiForTests } from './tradeApiForTests';

const { api, sandbox } = await tradeApiForTests();

/** Returns a function that reads a coin's spot balance at the time of this call. */
const readBalances = async () => {
  // The adapter has an `assetAPIImpl` only if its market passes `isVelkor`, hence the `!`.
  const { trade } = await get(api.assetAPIImpl!.fetchVelkorSpotBalance());
  return (coin: string) => trade.find(({ currency }) => currency === coin)?.balance ?? 0;
};

testResponses([
  [
    'returns the balances at the start of the day',
    () => api.getSpotAndFundTodayInitAsset(),
    { spotInitAssets: anyNumber, deposit: 0 },
  ],
  ['checks the trading permission', () => api.askTradePermission(), true],
  ['returns the trading permission', () => api.queryTradePermission(), true],
  [
    'returns the futures account',
    () => api.fetchFutureSymbolBalance('BTC.PERP/USDT'),
    [{ currencyAlias: 'USDT', balance: anyNumber }],
  ],
  [
    'returns the balances of the older service',
    () => api.assetAPIImpl!.fetchMergeBalance(),
    listWith({ currency: 'BTC', balance: anyNumber }),
  ],
  [
    'returns earlier deposits',
    () => api.assetAPIImpl!.fetchDepositWithdrawHistory('BTC', 'deposit', 0),
    listWith({ type: 'deposit' }),
  ],
]);

test('a deposit earns interest, and can be redeemed', async () => {
  const before = (await readBalances())('USDT');
  const id = await get(api.investFMCoin({ coin: 'USDT', amount: '1000' }));
  expect(await get(api.queryFMCoinInvest(id))).toMatchObject({ coin: 'USDT', status: 'SUCCESS' });
  expect((await readBalances())('USDT')).toBeCloseTo(before - 1000, 9);
  // Interest needs time to pass: after one day, 1000 × 0.0001 = 0.1 has accrued.
  sandbox.clock.shift(day);
  // The deposit earns 0.01% a day.
  expect(await get(api.queryFMPositions())).toMatchObject([{ coin: 'USDT', amount: '1000', accrued: '0.1' }]);
  // The quota is 200,000.
  expect(await get(api.queryFMCoins('USDT'))).toMatchObject([{ leftInvestQuota: '199000' }]);
  expect(await get(api.queryFMInterestRecord({ coin: ['USDT', 'BTC'] }))).toMatchObject([{ amount: '0.1' }]);
  await get(api.releaseFMInterest({ coin: 'USDT' }));
  // Asks for 1 more than the deposit. The rejected request must not leave a transaction, as the
  // list below has exactly three.
  await expect(get(api.redeemFMCoin({ coin: 'USDT', amount: '1001' }))).rejects.toMatchObject({
    code: -30004,
  });
  await get(api.redeemFMCoin({ coin: 'USDT', amount: '1000' }));
  const transactions = await get(api.queryFMTransactions());
  // `toEqual` also checks the order, which is newest first.
  expect(transactions.map(({ depositType, amount }) => [depositType, amount])).toEqual([
    ['redeem', '1000'],
    ['collect', '0.1'],
    ['invest', '1000'],
  ]);
  expect(await get(api.queryFMInterestAggregate())).toEqual([{ coin: 'USDT', amount: '0.1' }]);
});

test('converts stable coins once, and rejects other coins', async () => {
  const before = await readBalances();
  // The last argument is the id of the request.
  const convert = (target: string) => get(api.convertStableCoin('USDT', target, '100', `to ${target}`));
  const made = await convert('USDC');
  // Repeats the request id "to USDC", so the first result must come back and USDT must fall by
  // 100, not 200.
  expect(await convert('USDC')).toEqual(made);
  const after = await readBalances();
  expect(before('USDT') - after('USDT')).toBeCloseTo(100, 9);
  // With 0 digits, a difference below 0.5 passes.
  expect(after('USDC')).toBeCloseTo(100, 0);
  await expect(convert('BTC')).rejects.toMatchObject({ code: -1 });
});
