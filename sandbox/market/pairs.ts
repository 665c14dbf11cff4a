import { isPlain, memeCoins, spotCoins, type Coin } from './coins';
import { random } from './noise';

export const spotMarket = 'velkor.v2';
const swapMarket = 'velkor.binance.swap';

/** What a pair is, the same for every seed. */
export interface Pair {
  /** "BTC/USDT", "BTC.PERP/USDT", and "USDT.PERP/BTC" for the coin-margined one, whose price is 1 ÷ the coin's. */
  symbol: string;
  /** The market's id on the wire. */
  market: typeof spotMarket | typeof swapMarket;
  kind: 'spot' | 'meme' | 'perpetual' | 'coinMargined';
  base: string;
  quote: string;
  tags: string[];
  /** About where the price lies. */
  middle: number;
  /** Of prices. */
  decimals: number;
  /** Of quantities. */
  amountDecimals: number;
  /** About how much of the base changes hands in a day. */
  volume: number;
  /** No candle is older. */
  listedAt: number;
  /** The coins whose prices make this one, each raised to a power: what it is priced in has -1. */
  parts: { place: number; power: number }[];
}

const firstListing = Date.UTC(2019, 0, 1);
const lastListing = Date.UTC(2025, 11, 1);

/** Decimals that leave a number about so many digits. */
const decimalsFor = (value: number, digits: number) =>
  Math.min(14, Math.max(0, digits - 1 - Math.floor(Math.log10(value))));

type Given = Pick<Pair, 'market' | 'kind' | 'base' | 'quote' | 'tags' | 'middle' | 'volume' | 'parts'>;

const toPair = (given: Given, place: number, digits = 5): Pair => ({
  ...given,
  symbol: `${given.base}/${given.quote}`,
  decimals: Math.max(given.middle >= 1 ? 2 : 0, decimalsFor(given.middle, digits)),
  amountDecimals: decimalsFor(1 / given.middle, 1 + digits - 3),
  listedAt: firstListing + Math.floor(((lastListing - firstListing) * (place * random(5, place))) / 1300),
});

const coins = [...spotCoins, ...memeCoins];
const placeOf = new Map(coins.map(({ name }, place) => [name, place]));

/** The best-known coins can be traded with the exchange's own money. */
const propTraded = 20;

const againstUsdt = (coin: Coin, kind: 'spot' | 'meme' | 'perpetual', quote = 'USDT'): Pair => {
  const place = placeOf.get(coin.name) ?? 0;
  const isPerpetual = kind === 'perpetual';
  const tags = coin.tags.map((tag) => (isPerpetual && tag === 'us_token_spot' ? 'us_token_contract' : tag));
  if (isPerpetual && quote === 'USDT' && place < propTraded) tags.push('prop_trading');
  return toPair(
    {
      market: isPerpetual ? swapMarket : spotMarket,
      kind,
      base: isPerpetual ? `${coin.name}.PERP` : coin.name,
      quote,
      tags,
      middle: coin.price,
      volume: coin.volume * (isPerpetual ? 4 : 1),
      parts: [{ place, power: coin.tags.includes('stablecoin') ? 0.002 : 1 }],
    },
    place,
  );
};

const againstCoin = (coin: Coin, quote: Coin, kind: 'spot' | 'perpetual' = 'spot'): Pair => {
  const [place = 0, quotePlace = 0] = [placeOf.get(coin.name), placeOf.get(quote.name)];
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

const coinMargined = (coin: Coin): Pair => {
  const place = placeOf.get(coin.name) ?? 0;
  const given: Given = {
    market: swapMarket,
    kind: 'coinMargined',
    base: 'USDT.PERP',
    quote: coin.name,
    tags: [],
    middle: 1 / coin.price,
    volume: coin.volume * coin.price,
    parts: [{ place, power: -1 }],
  };
  return toPair(given, place, 8);
};

const [btc, eth] = spotCoins;
const tradedAgainst = (quote: Coin | undefined, count: number, without: (Coin | undefined)[]) =>
  quote
    ? spotCoins
        .filter((coin) => !without.includes(coin) && isPlain(coin))
        .slice(0, count)
        .map((coin) => againstCoin(coin, quote))
    : [];
const margins = spotCoins.filter(isPlain);

/** 1,500 spot pairs, 60 of the meme market and 200 perpetuals. */
export const pairs: readonly Pair[] = [
  ...spotCoins.map((coin) => againstUsdt(coin, 'spot')),
  ...tradedAgainst(btc, 200, [btc]),
  ...tradedAgainst(eth, 100, [btc, eth]),
  ...memeCoins.map((coin) => againstUsdt(coin, 'meme')),
  ...spotCoins
    .filter(({ tags }) => !tags.includes('leveraged_tokens'))
    .slice(0, 168)
    .map((coin) => againstUsdt(coin, 'perpetual')),
  // In the demo-trading currency prices are those in dollars.
  ...(btc ? [againstUsdt(btc, 'perpetual', 'VAVERU')] : []),
  ...margins.slice(0, 30).map(coinMargined),
  // One coin against another.
  ...(btc && eth ? [againstCoin(eth, btc, 'perpetual')] : []),
];
