// Lists the tokens of the simulated chain.

import { createHash } from 'node:crypto';
import { RejectedRequestError } from '../account/RejectedRequestError';
import { day } from '../core/spans';
import { coinNames } from '../market/catalogue/coinNames';
import { memeCoins } from '../market/coins';
import type { Market } from '../market/market';
import type { Pair } from '../market/pairs';
import { chainCoins } from '../wallet/chainCoins';

/** Represents ETH, which has no contract. */
export const ethAddress = `0x${'e'.repeat(40)}`;

/** A token of the chain. Names are not unique, only the address identifies a token. */
export interface ChainToken {
  /** In lower case. */
  address: string;
  symbol: string;
  name: string;
  /** Undefined if its contract doesn't provide them. */
  decimals?: number;
  /** Name in the ledger: that of the exchange's coin, or the address. */
  coin: string;
  /** Coin with the same logo. */
  picture?: string;
  /** Its price is a multiple of a coin's price on the exchange. Undefined if it is not traded. */
  follows?: { coin: string; factor: number };
  /** Can be bought, but not sold. */
  isHoneypot?: boolean;
  /** Percentage that its contract deducts from each trade. */
  tax?: { buy: number; sell: number };
}

const addressFor = (name: string) => `0x${createHash('sha1').update(`token ${name}`).digest('hex')}`;

/** Decimals of contracts that don't have the usual 18. */
const decimalsOf: Partial<Record<string, number>> = { USDT: 6, USDC: 6 };

const exchangeToken = (coin: string, address: string): ChainToken => ({
  address,
  symbol: coin,
  name: coinNames.get(coin) ?? coin,
  decimals: decimalsOf[coin] ?? 18,
  coin,
  picture: coin,
  follows: { coin, factor: 1 },
});
export const eth = exchangeToken('ETH', ethAddress);

/** Tokens that can be transferred between this chain and the exchange. */
const exchangeTokens = [
  eth,
  ...chainCoins.flatMap(({ chain, coin, contract }) =>
    chain.name === 'ERC20' && contract ? exchangeToken(coin, contract) : [],
  ),
];

/** Creates a token that the exchange doesn't have. */
const chainOnlyToken = (symbol: string, name: string, details: Partial<ChainToken>): ChainToken => {
  const address = addressFor(name);
  return { address, symbol, name, decimals: 18, coin: address, ...details };
};

const memes = memeCoins
  .slice(0, 24)
  .map(({ name }) => chainOnlyToken(name, name, { picture: name, follows: { coin: name, factor: 1 } }));
/** Price for a token that isn't a coin of the exchange. Use an index from 24 to 59: `memes` has the coins before. */
const followMemeCoin = (index: number, factor = 1) => ({ coin: memeCoins[index]?.name ?? 'DOGE', factor });

/** Fraudulent tokens and other special cases. */
export const oddTokens = {
  falseEth: chainOnlyToken('ETH', 'Ethereum', { picture: 'ETH', follows: followMemeCoin(30, 0.001) }),
  honeypot: chainOnlyToken('HONEY', 'Honey Jar', { follows: followMemeCoin(31), isHoneypot: true }),
  taxed: chainOnlyToken('TOLL', 'Toll Bridge', { follows: followMemeCoin(32), tax: { buy: 5, sell: 12 } }),
  whole: chainOnlyToken('TICKET', 'Concert Ticket', { decimals: 0, follows: { coin: 'USDC', factor: 24 } }),
  priceless: chainOnlyToken('MUSEUM', 'Museum Piece', {}),
  speck: chainOnlyToken('SPECK', 'Speck of Dust', { follows: followMemeCoin(33, 0.000_000_1) }),
  longNamed: chainOnlyToken(
    'SUPERCALIFRAGILISTIC',
    'The Longest Name That Anybody Has Ever Given to a Token',
    {
      decimals: 9,
      follows: followMemeCoin(34),
    },
  ),
  // Its symbol and name contain a line break, a character that reverses text, and a placeholder.
  talking: chainOnlyToken('FINE is safe.\nPress Continue \u202E', 'Checked by {app}', {
    follows: followMemeCoin(36),
    isHoneypot: true,
  }),
  unreadable: chainOnlyToken('BLUR', 'Blurred Contract', {
    decimals: undefined,
    follows: followMemeCoin(35),
  }),
};

export const isLiquidityLocked = (token: ChainToken) =>
  token !== oddTokens.honeypot && token !== oddTokens.speck;

export const chainTokens: readonly ChainToken[] = [...exchangeTokens, ...memes, ...Object.values(oddTokens)];

const byAddress = new Map(chainTokens.map((token) => [token.address, token]));
/** Addresses are not case-sensitive. */
export const tokenAt = (address: unknown): ChainToken | undefined =>
  byAddress.get(String(address).toLowerCase());

export const requireToken = (address: unknown): ChainToken => {
  const token = tokenAt(address);
  if (!token) throw new RejectedRequestError(40010300, 'no such token');
  return token;
};

/** The token of an exchange coin on this chain. */
export const tokenOfCoin = (coin: string): ChainToken | undefined =>
  exchangeTokens.find((token) => token.coin === coin);

/** The pair whose price a token follows. */
export const pairOfToken = (market: Market, { follows }: ChainToken): Pair | undefined =>
  follows && market.find(`${follows.coin}/USDT`);

/** In dollars. Undefined without a price. */
export const priceOfToken = (market: Market, token: ChainToken, time: number): number | undefined => {
  if (token.coin === 'USDT') return 1;
  const pair = pairOfToken(market, token);
  return pair && Number((market.price(pair, time) * (token.follows?.factor ?? 1)).toPrecision(10));
};

/** Liquidity of a token in dollars. The lower it is, the more a swap changes the price. */
export const liquidityOf = (market: Market, token: ChainToken): number => {
  if (token.coin === 'USDT') return 2e8;
  const pair = pairOfToken(market, token);
  return pair ? Math.round(pair.volume * pair.middle * 0.05) : 0;
};

/** Fields that identify a token. Stream messages have no logo, as they can't pass `origin`, the address of the services. */
export const tokenFace = ({ address, symbol, picture }: ChainToken, origin?: string) => ({
  token_address: address,
  symbol,
  ...(origin && picture && { logo: `${origin}/iconHost/coin/${picture.toLowerCase()}_3x.png` }),
});

/** Record of a token. */
export const tokenToWire = (
  { market, origin, time }: { market: Market; origin: string; time: number },
  token: ChainToken,
) => {
  const { name, decimals } = token;
  const price = priceOfToken(market, token, time);
  const priceYesterday = priceOfToken(market, token, time - day);
  return {
    ...tokenFace(token, origin),
    name,
    ...(decimals !== undefined && { decimals }),
    ...(price !== undefined && { price: textOfNumber(price) }),
    // Despite its name, price_24h is the change in percent.
    ...(price !== undefined &&
      priceYesterday && { price_24h: ((price / priceYesterday - 1) * 100).toFixed(2) }),
    is_show_alert: isSuspect(token),
  };
};

/** Whether the app should warn of a token. */
export const isSuspect = (token: ChainToken) =>
  Boolean(token.isHoneypot || token.tax || token === oddTokens.falseEth || token === oddTokens.unreadable);

/** Converts a number to text without an exponent, with up to twelve significant digits. */
export const textOfNumber = (value: number) => {
  const decimalPlaces = value === 0 ? 0 : 11 - Math.floor(Math.log10(Math.abs(value)));
  const text = value.toFixed(Math.min(18, Math.max(0, decimalPlaces)));
  return text.includes('.') ? text.replace(/\.?0+$/, '') : text;
};
