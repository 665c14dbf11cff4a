import { expect, test } from 'vitest';
import { mergeData } from '@/wallet/balances/sections';
import { sectionsOfTab } from './holdings';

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
  expect(sectionsOfTab(list, null).map(({ data }) => data)).toMatchObject([
    [{ totalAmount: '147.5', price_in_usd: '147.5' }],
    [{ totalAmount: '5', price_in_usd: '5' }],
  ]);
});
