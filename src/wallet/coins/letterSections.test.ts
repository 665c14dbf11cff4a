import { expect, test } from 'vitest';
import { resolveDWCoins } from './chainCoin';
import { dataLetterSort, exchangeLetterSort } from './letterSections';

/** Returns the letters, and then the coins of each letter, with their index in `names`: "BNB_0". */
const sortCoins = (...names: string[]) => {
  const rows = names.map((name, index) => resolveDWCoins({ name, code: `${name}_${index}` }));
  const [sections, letters] = dataLetterSort(rows, 'display_name');
  return [letters.join(''), ...sections.map(({ data }) => data.map(({ currency }) => currency).join(' '))];
};

test.each([
  [
    // USDT, BTC and ETH are pinned below "#", so the sections of their letters can be empty.
    ['BNB', 'ETH', 'USDT'],
    ['#BEU', 'USDT_2 ETH_1', 'BNB_0', '', ''],
  ],
  [
    ['Bitcoin', 'bitcoin', 'ACE'],
    ['#AB', '', 'ACE_2', 'Bitcoin_0 bitcoin_1'],
  ],
  [
    ['1INCH', 'BTC', 'Éclair'],
    ['#B', 'BTC_1 1INCH_0 Éclair_2', ''],
  ],
  [
    // Pinned coins are listed once, even if several coins have the name.
    ['USDT', 'USDT'],
    ['#U', 'USDT_0', ''],
  ],
])('groups coins by letter: %j', (names, expected) => expect(sortCoins(...names)).toEqual(expected));

test('lists the entry for other exchanges first', () => {
  const exchanges = ['Orbis', '4Coins', 'Other'].map((vasp_name) => ({ vasp_name }));
  expect(exchangeLetterSort(exchanges, 'vasp_name')[0]).toEqual([
    { letter: '#', data: [{ vasp_name: 'Other' }, { vasp_name: '4Coins' }] },
    { letter: 'O', data: [{ vasp_name: 'Orbis' }] },
  ]);
});
