import {
  convertArbitrage,
  convertCoinMarginedArbitrage,
  convertReverseArbitrage,
} from '@/bot/read/arbitrageRecord';
import { type Kind, usual } from './Kind';

export const arbitrage = {
  ...usual,
  name: 'word_arbitrage',
  records: { exchangeFSAOrder: convertArbitrage },
} satisfies Kind;
export const coinArbitrage = {
  ...arbitrage,
  name: 'bot_create_arbitrage_coin',
  records: { exchangeCMFSAOrder: convertCoinMarginedArbitrage },
} satisfies Kind;
export const reverseArbitrage = {
  ...arbitrage,
  records: { exchangeReverseFSAOrder: convertReverseArbitrage },
} satisfies Kind;
