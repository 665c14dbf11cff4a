import { firstValueFrom, of } from 'rxjs';
import { expect, test } from 'vitest';
import { accountServersForTests } from '@/account/state/accountServersForTests';
import { readBalances } from '@/wallet/balances/readBalances';
import { demoAccount } from '../../../../../sandbox/core/demoAccount';
import { signedIn } from '../../../../../sandbox/core/signedIn';
import { queryHeldBalances, readHeldBalances } from './queryHeldBalances';

const spot = (fields: object) => ({
  total_in_usdt: '0',
  bot_account: { detail: [{ type: 'spot', total_in_usdt: '0', list: [], ...fields }] },
});
const read = (reply: unknown) => readHeldBalances(readBalances(reply));

test('whatever is not zero keeps the account open: however small, without a price, or owed', () => {
  expect(read(spot({ list: [{ coin: 'BTC', assets: '0', debts: '0' }] }))).toEqual([]);
  expect(read(spot({ total_in_usdt: '0.0000001' }))).toMatchObject([{ kind: 'spot', value: '0.01' }]);
  expect(read(spot({ list: [{ coin: 'NEW', assets: '5' }] }))).toMatchObject([{ value: Number.NaN }]);
  const futures = { detail: [{ type: 'position', title: 'Futures', total_in_usdt: '-3.5', list: [] }] };
  expect(read({ ...spot({}), trader_account: futures })).toEqual([
    { kind: 'future', title: 'Futures', value: '-3.50' },
  ]);
});

test.each([
  ['nothing', {}],
  ['no total', { ...spot({}), total_in_usdt: undefined }],
  ['money that lies nowhere', { ...spot({}), total_in_usdt: '100000' }],
  ['a group without its figures', spot({ total_in_usdt: null, list: [{ coin: 'BTC' }] })],
  ['a service that is late', { ...spot({}), circuit_breaker_tag: ['trader_account'] }],
])('an account of which the servers tell %s does not count as empty', (_, reply) => {
  expect(() => read(reply)).toThrow('Nobody knows');
});

const sandbox = accountServersForTests({ ...signedIn, getAccessToken: () => of(demoAccount.awsToken) });

test.each(['swapped', 'noFigures', 'nullFigures', 'missing', 'nulls', 'newWords', 'empty'])(
  'an account with money is never empty while the servers answer with %s',
  async (kind) => {
    await sandbox.turn('answers', { kind });
    const held = await firstValueFrom(queryHeldBalances('en')).catch(() => 'unknown');
    expect(held).not.toEqual([]);
  },
);
