import {
  convertArbitrage,
  convertCoinMarginedArbitrage,
  convertReverseArbitrage,
} from '@/bot/read/arbitrageRecord';
import { defaultKind, type Kind } from './Kind';

/** Buys a coin and sells its perpetual, to receive the funding payments. */
export const arbitrage = {
  ...defaultKind,
  name: 'word_arbitrage',
  records: { exchangeFSAOrder: convertArbitrage },
} satisfies Kind;
/** Like `arbitrage`, but with a coin-margined perpetual: the coin is its margin. */
export const coinArbitrage = {
  ...arbitrage,
  name: 'bot_create_arbitrage_coin',
  records: { exchangeCMFSAOrder: convertCoinMarginedArbitrage },
} satisfies Kind;
/** An arbitrage whose investment and profit are counted in the base coin. */
export const reverseArbitrage = {
  ...arbitrage,
  records: { exchangeReverseFSAOrder: convertReverseArbitrage },
} satisfies Kind;
