import { expect, test, vi } from 'vitest';
import { AccountAction } from '@/account/state/accountInfo';
import { dispatch } from '@/base/store/store';
import { Constants } from '@/platform/constants';
import { linking } from './addresses';

vi.mock('../areas', () => ({
  areas: [
    {
      name: 'market',
      routes: { CoinMarket: vi.fn(), SetPasswordPage: vi.fn(), withdraw: vi.fn() },
      fromOutside: { CoinMarket: ['pair'], withdraw: ['coin'] },
      innerPages: { TRADE: ['main', 'bot'] },
    },
  ],
}));

const read = (path: string) => linking.getStateFromPath?.(path, linking.config as never)?.routes ?? [];

test.each([
  ['web', false, '/CoinMarket?pair=BTC/USDT&symbol=x', 'CoinMarket', { pair: 'BTC/USDT' }],
  ['web', false, '/SetPasswordPage?token=x', 'SetPasswordPage', undefined],
  ['ios', false, '/SetPasswordPage', 'main', undefined],
  ['ios', false, '/CoinMarket?pair=BTC/USDT', 'CoinMarket', { pair: 'BTC/USDT' }],
  ['ios', false, '/withdraw?coin=BTC', 'main', undefined],
  ['ios', true, '/withdraw?coin=BTC&targetAddress=x', 'withdraw', { coin: 'BTC' }],
])('on %s, signed in: %s, the address %s opens %s', (os, isSignedIn, path, name, params) => {
  Object.assign(Constants, { os });
  dispatch(AccountAction.init, isSignedIn ? { userId: '1' } : {});
  const opened = read(path).at(-1);
  expect([opened?.name, opened?.params]).toEqual([name, params]);
});

test('a page inside a tab has an address of its own', () => {
  const inner = { routes: [{ name: 'bot' }] };
  expect(read('/bots/bot')).toMatchObject([
    { name: 'main', state: { routes: [{ name: 'TRADE', state: inner }] } },
  ]);
});
