// Lists the pairs of the simulated market.

import { isPlain, memeCoins, spotCoins, type Coin } from './coins';
import { random } from './noise';

export const spotMarket = 'velkor.v2';
const swapMarket = 'velkor.binance.swap';

/** Properties of a pair that don't depend on the market's seed. */
export interface Pair {
  /** "BTC/USDT", "BTC.PERP/USDT", or "USDT.PERP/BTC" for a coin-margined pair, whose price is 1 ÷ the coin's price. */
  symbol: string;
  /** Id of the market in requests and responses. */
  market: typeof spotMarket | typeof swapMarket;
  kind: 'spot' | 'meme' | 'perpetual' | 'coinMargined';
  base: string;
  quote: string;
  tags: string[];
  /** Average price. */
  middle: number;
  /** Decimals of prices. */
  decimals: number;
  /** Decimals of quantities. */
  amountDecimals: number;
  /** Average daily volume in the base coin. */
  volume: number;
  /** There are no candles before this time. */
  listedAt: number;
  /**
   * Coins whose prices are multiplied to get the pair's price, each raised to a power: -1 for the quote coin. `place` is the
   * coin's index in the list of all coins.
   */
  parts: { place: number; power: number }[];
}

const firstListing = Date.UTC(2019, 0, 1);
const lastListing = Date.UTC(2025, 11, 1);

/** Number of decimals for a value with this number of significant digits. */
const decimalsFor = (value: number, digits: number) =>
  Math.min(14, Math.max(0, digits - 1 - Math.floor(Math.log10(value))));

type PairBase = Pick<Pair, 'market' | 'kind' | 'base' | 'quote' | 'tags' | 'middle' | 'volume' | 'parts'>;

/** `digits` is the number of significant digits in prices. */
const toPair = (pairBase: PairBase, coinIndex: number, digits = 5): Pair => ({
  ...pairBase,
  symbol: `${pairBase.base}/${pairBase.quote}`,
  decimals: Math.max(pairBase.middle >= 1 ? 2 : 0, decimalsFor(pairBase.middle, digits)),
  // Two digits less than prices: with the default of five, the smallest quantity is worth at most 0.01 quote coins.
  amountDecimals: decimalsFor(1 / pairBase.middle, digits - 2),
  // Coins with a lower volume tend to be listed later. There are slightly fewer than 1300 coins. 5 is an arbitrary seed.
  listedAt:
    firstListing + Math.floor(((lastListing - firstListing) * (coinIndex * random(5, coinIndex))) / 1300),
});

const coins = [...spotCoins, ...memeCoins];
const indexOf = new Map(coins.map(({ name }, coinIndex) => [name, coinIndex]));

/** Number of coins available for prop trading, where users trade with the exchange's funds. */
const propTradingCoins = 20;

const createUsdtPair = (coin: Coin, kind: 'spot' | 'meme' | 'perpetual', quote = 'USDT'): Pair => {
  const place = indexOf.get(coin.name) ?? 0;
  const isPerpetual = kind === 'perpetual';
  const tags = coin.tags.map((tag) => (isPerpetual && tag === 'us_token_spot' ? 'us_token_contract' : tag));
  if (isPerpetual && quote === 'USDT' && place < propTradingCoins) tags.push('prop_trading');
  return toPair(
    {
      market: isPerpetual ? swapMarket : spotMarket,
      kind,
      base: isPerpetual ? `${coin.name}.PERP` : coin.name,
      quote,
      tags,
      middle: coin.price,
      volume: coin.volume * (isPerpetual ? 4 : 1),
      // A stablecoin has almost no price changes.
      parts: [{ place, power: coin.tags.includes('stablecoin') ? 0.002 : 1 }],
    },
    place,
  );
};

const createCoinPair = (coin: Coin, quote: Coin, kind: 'spot' | 'perpetual' = 'spot'): Pair => {
  const [place = 0, quotePlace = 0] = [indexOf.get(coin.name), indexOf.get(quote.name)];
  return toPair(
    {
      market: kind === 'spot' ? spotMarket : swapMarket,
      kind,
      base: kind === 'spot' ? coin.name : `${coin.name}.PERP`,
      quote: quote.name,
      tags: coin.tags,
      middle: coin.price / quote.price,
      volume: coin.volume / 20,
      parts: [
        { place, power: 1 },
        { place: quotePlace, power: -1 },
      ],
    },
    place,
  );
};

const createCoinMarginedPair = (coin: Coin): Pair => {
  const place = indexOf.get(coin.name) ?? 0;
  const pairBase: PairBase = {
    market: swapMarket,
    kind: 'coinMargined',
    base: 'USDT.PERP',
    quote: coin.name,
    tags: [],
    middle: 1 / coin.price,
    volume: coin.volume * coin.price,
    parts: [{ place, power: -1 }],
  };
  return toPair(pairBase, place, 8);
};

const [btc, eth] = spotCoins;
/**
 * Pairs of the first `count` cryptocurrencies with the coin `quote`. `excludedCoins`: `quote` itself, and coins that already have
 * a pair with it in the opposite order.
 */
const createPairsAgainst = (quote: Coin | undefined, count: number, excludedCoins: (Coin | undefined)[]) =>
  quote
    ? spotCoins
        .filter((coin) => !excludedCoins.includes(coin) && isPlain(coin))
        .slice(0, count)
        .map((coin) => createCoinPair(coin, quote))
    : [];
const marginCoins = spotCoins.filter(isPlain);

/** 1,500 spot pairs, 60 pairs of the meme market and 200 futures pairs. */
export const pairs: readonly Pair[] = [
  ...spotCoins.map((coin) => createUsdtPair(coin, 'spot')),
  ...createPairsAgainst(btc, 200, [btc]),
  ...createPairsAgainst(eth, 100, [btc, eth]),
  ...memeCoins.map((coin) => createUsdtPair(coin, 'meme')),
  ...spotCoins
    .filter(({ tags }) => !tags.includes('leveraged_tokens'))
    .slice(0, 168)
    .map((coin) => createUsdtPair(coin, 'perpetual')),
  // Pairs in demo money have the prices of USDT pairs.
  ...(btc ? [createUsdtPair(btc, 'perpetual', 'VAVERU')] : []),
  ...marginCoins.slice(0, 30).map(createCoinMarginedPair),
  // A futures pair between two coins.
  ...(btc && eth ? [createCoinPair(eth, btc, 'perpetual')] : []),
];
