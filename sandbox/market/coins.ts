// Lists the coins of the simulated market.

import { random } from './noise';

export interface Coin {
  name: string;
  /** Average price in USDT. */
  price: number;
  /** Average daily volume in coins. */
  volume: number;
  /** Categories in market lists. */
  tags: string[];
}

/** Tags of tokens that represent something else, such as stocks or stablecoins. */
const derivedTags = new Set(['stablecoin', 'goldcoin', 'rwa_oil', 'us_token_spot', 'leveraged_tokens']);

/** Whether a coin is a cryptocurrency of its own, which can have futures, a blockchain and a market cap. */
export const isPlain = ({ tags }: Pick<Coin, 'tags'>) => !tags.some((tag) => derivedTags.has(tag));

/** Add new coins at the end of `spotCoins` instead: a coin's index is part of the seed of its prices. */
const wellKnownCoins: [name: string, price: number, volume: number, tag?: string][] = [
  ['BTC', 68_000, 21_000, 'top'],
  ['ETH', 2_600, 310_000, 'top'],
  ['BNB', 590, 240_000, 'layer_1'],
  ['SOL', 155, 3_100_000, 'layer_1'],
  ['XRP', 0.54, 410_000_000, 'top'],
  ['DOGE', 0.12, 1_900_000_000, 'meme'],
  ['ADA', 0.35, 130_000_000, 'layer_1'],
  ['TON', 5.2, 18_000_000, 'new_listing'],
  ['AVAX', 27, 3_400_000, 'layer_1'],
  ['LINK', 11.5, 6_100_000, 'de_fi'],
  ['DOT', 4.3, 8_200_000],
  ['LTC', 70, 900_000, 'pow'],
  ['USDC', 1, 90_000_000, 'stablecoin'],
  ['XAUG', 2_640, 3_000, 'goldcoin'],
  ['OILB', 71, 40_000, 'rwa_oil'],
  ['AAPLX', 228, 26_000, 'us_token_spot'],
  ['TSLAX', 251, 31_000, 'us_token_spot'],
  ['NVDAX', 136, 90_000, 'us_token_spot'],
  ['MSFTX', 418, 12_000, 'us_token_spot'],
  // "M" tokens gain when the price of their coin falls, "P" tokens when it rises.
  ['BTC3M', 0.8, 900_000, 'leveraged_tokens'],
  ['BTC3P', 4.1, 600_000, 'leveraged_tokens'],
  ['ETH3M', 0.3, 800_000, 'leveraged_tokens'],
  ['ETH3P', 2.2, 500_000, 'leveraged_tokens'],
];

const syllables = 'BA CO DE FI GO HU JA KI LO MU NA OR PI QU RA SE TI UN VE WA XO YA ZE AL'.split(' ');
const endings = ['', '', 'N', 'X', 'S', 'R', 'T', 'AI'];
const pick = <T>(list: T[], seed: number, index: number) =>
  list[Math.floor(random(seed, index) * list.length)];

/** Generates an unused name, always the same one for an index. */
const inventName = (seed: number, coinIndex: number, usedNames: Set<string>): string => {
  for (let attempt = 0; ; attempt += 1) {
    // Reserves 40 random numbers for each coin, and uses four for each attempt.
    const index = coinIndex * 40 + attempt * 4;
    const name =
      [0, 1].map((i) => pick(syllables, seed, index + i)).join('') + pick(endings, seed, index + 2);
    const candidate = attempt < 9 ? name : name + pick(syllables, seed, index + 3);
    if (!usedNames.has(candidate)) return candidate;
  }
};

/** Generates coins, the one with the highest turnover first, and adds their names to `usedNames`. */
const inventCoins = (count: number, seed: number, usedNames: Set<string>, tagsAt = (_i: number) => ['']) =>
  Array.from({ length: count }, (_, i): Coin => {
    const name = inventName(seed, i, usedNames);
    usedNames.add(name);
    // From 0.00016 to 158 USDT.
    const price = 10 ** (2.2 - 6 * random(seed + 1, i));
    // Daily turnover in USDT.
    const turnover = 4e8 / (i + 20) ** 1.2;
    return { name, price, volume: turnover / price, tags: tagsAt(i).filter(Boolean) };
  });

const names = new Set(['USDT', ...wellKnownCoins.map(([name]) => name)]);

/** Well-known coins, followed by generated ones. Markets with fewer coins, such as futures, have those at the start of the list. */
export const spotCoins: Coin[] = [
  ...wellKnownCoins.map(([name, price, volume, tag]) => ({ name, price, volume, tags: tag ? [tag] : [] })),
  // 1200 coins in total.
  ...inventCoins(1177, 11, names),
];

const topics = ['snarlow_topic_ai', 'snarlow_topic_animals', 'snarlow_topic_vortan'];

/** Coins of the meme market. Two in five of them have no topic. */
export const memeCoins: Coin[] = inventCoins(60, 29, names, (i) => ['snarlow', topics[i % 5] ?? '']);
const memeNames = new Set(memeCoins.map(({ name }) => name));
export const isMeme = ({ coin }: { coin: string }) => memeNames.has(coin);

/** Circulating supply, as a multiple of the daily volume. */
export const circulatingSupplyOf = ({ volume }: Pick<Coin, 'volume'>) => volume * 940;
