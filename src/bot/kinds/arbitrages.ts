import {
  convertArbitrage,
  convertCoinMarginedArbitrage,
  convertReverseArbitrage,
} from '@/bot/read/arbitrageRecord';
import { defaultKind, type Kind } from './Kind';

export const arbitrage = {
  ...defaultKind,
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
