import Compare from 'lucide-react-native/icons/git-compare-arrows';
import type { BotKind } from '@/bot/create/BotKind';

/** `isKindOf`: only needed if several forms create bots of the same `type`. Each type of arbitrage has a single form. */
const arbitrage = {
  icon: Compare,
  pair: 'spot',
  isBasket: false,
  isKindOf: undefined,
} as const;

/**
 * Both hold a coin and sell its perpetual, to earn funding fees. `cm_fsa` uses a coin-margined perpetual, and earns the coin
 * instead of dollars.
 */
export const kinds = [
  {
    ...arbitrage,
    key: 'fsa',
    type: 'fsa',
    title: 'bot_create_arbitrage',
    text: 'bot_create_arbitrage_does',
  },
  {
    ...arbitrage,
    key: 'cm_fsa',
    type: 'cm_fsa',
    title: 'bot_create_arbitrage_coin',
    text: 'bot_create_arbitrage_coin_does',
  },
] as const satisfies readonly BotKind[];
