import { firstValueFrom, of, throwError } from 'rxjs';
import { expect, test, vi } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { now } from '@/network/clock/now';
import { day } from '@/network/clock/spans';
import { Network } from '@/network/request/Network';
import { readBalances } from '@/wallet/balances/readBalances';
import { demoAccount } from '../../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { findOpenBalances, queryOpenBalances } from './queryOpenBalances';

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
  // Coins without a price aren't in the total, so they are listed by themselves.
  const coins = { list: ['NEW', 'ETH'].map((coin) => ({ coin, assets: '5' })) };
  expect(read({ ...spot(coins), prices: { ETH: { price_in_usd: '0.001' } } })).toEqual([
    { kind: 'spot', id: 'NEW', value: '5', coin: 'NEW', isUnpriced: true },
  ]);
  const futures = { detail: [{ type: 'position', title: 'Futures', total_in_usdt: '-3.5', list: [] }] };
  expect(read({ ...spot({}), trader_account: futures })).toEqual([
    { kind: 'future', title: 'Futures', value: '-3.50', coin: 'USDT' },
  ]);
});

test.each([
  ['nothing', {}],
  ['a missing total', { ...spot({}), total_in_usdt: undefined }],
  ['a total that no group explains', { ...spot({}), total_in_usdt: '100000' }],
  ['a group without numbers', spot({ total_in_usdt: null, list: [{ coin: 'BTC' }] })],
  ['only some of the spot coins', spot({ has_more: true })],
  ['no spot account', { total_in_usdt: '0', trader_account: { detail: [] } }],
  ['an account that the server could not load', { ...spot({}), circuit_breaker_tag: ['trader_account'] }],
])('throws instead of reporting an empty account if the response has %s', (_, response) => {
  expect(() => read(response)).toThrow('could not be loaded');
});

/** Responses for an empty account, by the end of their path. */
const emptyAccount = {
  balances_full: { ...spot({}), total_in_usdt: '0' },
  wallet_info: { total_usd: '0' },
  history: { history: [] },
  rebate_user_token: { list: [] },
  rebate_claim_history: { list: [] },
  'transactions/': { transactions: [] },
  'card/orders': { list: [] },
  'channels/bank': [{ company: 'QuayBank', country_available: false }],
  'quaybank/deposits/': { records: [] },
  'red_packet/records': { list: [] },
  'trip/orders': { records: [] },
};
const queryWith = async (responses: Partial<Record<keyof typeof emptyAccount, unknown>>) => {
  const all = Object.entries({ ...emptyAccount, ...responses });
  vi.spyOn(Network, 'get').mockImplementation(({ url }) => {
    const [, response] = all.find(([path]) => url.endsWith(`/${path}`)) ?? [];
    return response ? of(response) : throwError(() => new Error(`No response for ${url}`));
  });
  vi.spyOn(Network, 'post').mockReturnValue(of([]));
  try {
    return (await firstValueFrom(queryOpenBalances('en'))).map(
      ({ kind, value, coin }) => `${kind} ${value} ${coin}`,
    );
  } finally {
    vi.restoreAllMocks();
  }
};

const deposit = (status: string) => ({
  'transactions/': { transactions: [{ id: '1', currency: 'BTC', amount: '0.02', status }] },
});
const purchase = (status: string) => ({
  'card/orders': { list: [{ order_id: '1', coin: 'BTC', coin_amount: '0.002', status }] },
});
const transfer = (status: string, daysAgo = 0) => ({
  'quaybank/deposits/': {
    records: [
      { order_id: '1', fiat_coin: 'GBP', fiat_amount: '80', status, create_time: now() - daysAgo * day },
    ],
  },
});
const sentPacket = {
  gift_box_token: 'A',
  coin: 'USDT',
  total_amount: '10',
  total_count: 4,
  received_amount: '2.5',
  received_count: 1,
  returned_amount: '0',
};
const packet = (fields: object) => ({ 'red_packet/records': { list: [{ ...sentPacket, ...fields }] } });
const trip = (fields: object) => ({ 'trip/orders': { records: [{ order_id: '1', ...fields }] } });
const transaction = (fields: object) => ({ history: { history: [{ tx_id: '1', ...fields }] } });
const swap = { in_token: { symbol: 'LINK' }, in_amount: '3' };

test.each([
  ['nothing', {}, []],
  ['too little to withdraw', { wallet_info: { total_usd: '0.99' } }, []],
  ['an on-chain balance', { wallet_info: { total_usd: '500' } }, ['onchain 500.00 USDT']],
  ['an unknown on-chain balance', { wallet_info: {} }, ['onchain NaN USDT']],
  ['a pending swap', transaction({ status: 'pending', swap }), ['onchain 3 LINK']],
  ['a completed swap', transaction({ status: 'success', swap }), []],
  [
    'unclaimed cashback',
    { rebate_user_token: { list: [{ claimable_amount: '2', value_usd: '2' }, { claimable_amount: '0' }] } },
    ['onchainCashback 2.00 USDT'],
  ],
  [
    'claimed cashback that is not paid yet',
    { rebate_claim_history: { list: [{ claim_id: '1', symbol: 'LINK', amount: '0.1', status: 'pending' }] } },
    ['onchainCashback 0.1 LINK'],
  ],
  ['a deposit on its way', deposit('NOTIFIED'), ['deposit 0.02 BTC']],
  ['a deposit that needs details', deposit('TR_IRREGULAR'), ['deposit 0.02 BTC']],
  ['a credited deposit', deposit('CONFIRMED'), []],
  ['a card purchase', purchase('pending'), ['cardPurchase 0.002 BTC']],
  ['a failed card purchase', purchase('timeout'), []],
  ['an announced bank transfer', transfer('pending', 5), ['bankTransfer 80 GBP']],
  ['a bank transfer that was never sent', transfer('pending', 30), []],
  ['a late bank transfer', transfer('processing', 30), ['bankTransfer 80 GBP']],
  ['an open red packet', packet({}), ['redPacket 7.5 USDT']],
  ['a returned red packet', packet({ settle_state: 'returned', returned_amount: '7.5' }), []],
  [
    'a red packet that the sender opened, too',
    packet({ settle_state: 'transferred' }),
    ['redPacket 7.5 USDT'],
  ],
  ['cashback of a past trip', trip({ status: 'CONFIRMED' }), ['tripCashback NaN USDT']],
  ['a future trip', trip({ status: 'PENDING' }), []],
])('an account with %s', async (_, responses, openBalances) => {
  expect(await queryWith(responses)).toEqual(openBalances);
});

test.each(Object.keys(emptyAccount))('throws if the request for %s fails', async (path) => {
  await expect(queryWith({ [path]: undefined })).rejects.toThrow('No response');
});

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
