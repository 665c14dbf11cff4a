import { expect, test } from 'vitest';
import { mergeData } from '@/wallet/balances/sections';
import { accountsIn, toItems } from './holdings';

test('adds free and frozen card balances if the server omits the total', () => {
  const coin = { coin: 'USDT', free: '110.5', frozen: '37' };
  const list = mergeData({
    prices: { USDT: { price_in_usd: '1' } },
    // The main account, whose groups include the cards.
    bot_account: {
      detail: [
        { type: 'velkor_card', list: [coin] },
        { type: 'master_card', list: [{ ...coin, assets: '5' }] },
      ],
    },
  });
  // `null`: all accounts, not only the futures account. `price_in_usd` of a row is the value of the balance.
  expect(accountsIn(list, null).map(({ data }) => data)).toMatchObject([
    [{ totalAmount: '147.5', price_in_usd: '147.5' }],
    [{ totalAmount: '5', price_in_usd: '5' }],
  ]);
});

// Small balances are converted into USDT, so there is nothing to convert if USDT is the only coin.
test.each([
  [['USDT'], false],
  [['SOL'], true],
  [['USDT', 'SOL'], true],
])('with %j, offers to convert small balances: %s', (coins, canConvert) => {
  const rows = coins.map((coin) => ({ coin, assets: '1' }));
  const list = mergeData({ bot_account: { detail: [{ type: 'spot', list: rows }] } });
  // No section is folded.
  const items = toItems(accountsIn(list, null), new Set());
  expect(items.some(({ type }) => type === 'convert')).toBe(canConvert);
});
