import { createHash } from 'node:crypto';
import { Refusal } from '../account/Refusal';
import { coinNames } from '../catalogue/coinNames';
import { day } from '../core/spans';
import { memeCoins } from '../market/coins';
import type { Market } from '../market/market';
import type { Pair } from '../market/pairs';
import { chainCoins } from '../wallet/chainCoins';

/** Stands for the chain's own coin, which has no contract. */
export const ethAddress = `0x${'e'.repeat(40)}`;

/** A token of the chain. Anybody can give one any name: only its address tells which one it is. */
export interface ChainToken {
  /** In lower case. */
  address: string;
  symbol: string;
  name: string;
  /** Nothing where its contract doesn't tell. */
  decimals?: number;
  /** How the ledger calls it: as the exchange does where that has it, or by its address. */
  coin: string;
  /** The coin whose picture it shows. */
  picture?: string;
  /** It costs so many times what a coin costs on the exchange; nothing where nobody trades it. */
  follows?: { coin: string; factor: number };
  /** It can be bought and never sold. */
  isHoneypot?: boolean;
  /** What its contract keeps of each trade, in percent. */
  tax?: { buy: number; sell: number };
}

const addressFor = (name: string) => `0x${createHash('sha1').update(`token ${name}`).digest('hex')}`;

/** The decimals of contracts, where they have other ones than most. */
const decimalsOf: Partial<Record<string, number>> = { USDT: 6, USDC: 6 };

const known = (coin: string, address: string): ChainToken => ({
  address,
  symbol: coin,
  name: coinNames.get(coin) ?? coin,
  decimals: decimalsOf[coin] ?? 18,
  coin,
  picture: coin,
  follows: { coin, factor: 1 },
});
export const eth = known('ETH', ethAddress);

/** What the exchange sends to this chain and takes from it. */
const listed = [
  eth,
  ...chainCoins.flatMap(({ chain, coin, contract }) =>
    chain.name === 'ERC20' && contract ? known(coin, contract) : [],
  ),
];

/** Lives on the chain alone. */
const own = (symbol: string, name: string, rest: Partial<ChainToken>): ChainToken => {
  const address = addressFor(name);
  return { address, symbol, name, decimals: 18, coin: address, ...rest };
};

const memes = memeCoins
  .slice(0, 24)
  .map(({ name }) => own(name, name, { picture: name, follows: { coin: name, factor: 1 } }));
const priceLike = (place: number, factor = 1) => ({ coin: memeCoins[place]?.name ?? 'DOGE', factor });

/** Tokens as only a chain has them: each is a trap, or a hard case. */
export const oddTokens = {
  falseEth: own('ETH', 'Ethereum', { picture: 'ETH', follows: priceLike(30, 0.001) }),
  honeypot: own('HONEY', 'Honey Jar', { follows: priceLike(31), isHoneypot: true }),
  taxed: own('TOLL', 'Toll Bridge', { follows: priceLike(32), tax: { buy: 5, sell: 12 } }),
  whole: own('TICKET', 'Concert Ticket', { decimals: 0, follows: { coin: 'USDC', factor: 24 } }),
  priceless: own('MUSEUM', 'Museum Piece', {}),
  speck: own('SPECK', 'Speck of Dust', { follows: priceLike(33, 0.000_000_1) }),
  longNamed: own('SUPERCALIFRAGILISTIC', 'The Longest Name That Anybody Has Ever Given to a Token', {
    decimals: 9,
    follows: priceLike(34),
  }),
  talking: own('FINE is safe.\nPress Continue \u202E', 'Checked by {app}', {
    follows: priceLike(36),
    isHoneypot: true,
  }),
  unreadable: own('BLUR', 'Blurred Contract', { decimals: undefined, follows: priceLike(35) }),
};

export const chainTokens: readonly ChainToken[] = [...listed, ...memes, ...Object.values(oddTokens)];

const byAddress = new Map(chainTokens.map((token) => [token.address, token]));
/** Addresses are the same in large and small letters. */
export const tokenAt = (address: unknown): ChainToken | undefined =>
  byAddress.get(String(address).toLowerCase());

export const requireToken = (address: unknown): ChainToken => {
  const token = tokenAt(address);
  if (!token) throw new Refusal(40010300, 'no such token');
  return token;
};

/** The token that a coin of the exchange is on this chain. */
export const tokenOfCoin = (coin: string): ChainToken | undefined =>
  listed.find((token) => token.coin === coin);

/** The pair whose price a token follows: its candles are the token's, times the factor. */
export const pairOfToken = (market: Market, { follows }: ChainToken): Pair | undefined =>
  follows && market.find(`${follows.coin}/USDT`);

/** Dollars; nothing where it has no price. */
export const priceOfToken = (market: Market, token: ChainToken, time: number): number | undefined => {
  if (token.coin === 'USDT') return 1;
  const pair = pairOfToken(market, token);
  return pair && Number((market.price(pair, time) * (token.follows?.factor ?? 1)).toPrecision(10));
};

/** What lies in a token's pools, in dollars: the less, the more a swap moves the price. */
export const liquidityOf = (market: Market, token: ChainToken): number => {
  if (token.coin === 'USDT') return 2e8;
  const pair = pairOfToken(market, token);
  return pair ? Math.round(pair.volume * pair.middle * 0.05) : 0;
};

/** What a record needs to show a token. What is told on a line has no pictures: nobody there knows our address. */
export const tokenFace = ({ address, symbol, picture }: ChainToken, origin?: string) => ({
  token_address: address,
  symbol,
  ...(origin && picture && { logo: `${origin}/iconHost/coin/${picture.toLowerCase()}_3x.png` }),
});

/** What every answer tells of a token. */
export const tokenToWire = (
  { market, origin, time }: { market: Market; origin: string; time: number },
  token: ChainToken,
) => {
  const { name, decimals } = token;
  const price = priceOfToken(market, token, time);
  const before = priceOfToken(market, token, time - day);
  return {
    ...tokenFace(token, origin),
    name,
    ...(decimals !== undefined && { decimals }),
    ...(price !== undefined && { price: textOfNumber(price) }),
    ...(price !== undefined && before && { price_24h: ((price / before - 1) * 100).toFixed(2) }),
    is_show_alert: isSuspect(token),
  };
};

/** Whether users are warned of it. */
export const isSuspect = (token: ChainToken) =>
  Boolean(token.isHoneypot || token.tax || token === oddTokens.falseEth || token === oddTokens.unreadable);

/** A number without an exponent, as exact as anybody reads it. */
export const textOfNumber = (value: number) => {
  const places = value === 0 ? 0 : 11 - Math.floor(Math.log10(Math.abs(value)));
  const text = value.toFixed(Math.min(18, Math.max(0, places)));
  return text.includes('.') ? text.replace(/\.?0+$/, '') : text;
};
