import Scale from 'lucide-react-native/icons/scale';
import type { BotKind } from '@/bot/create/BotKind';

/** The hedge grid in the list of bots to create. `isKindOf: undefined`: all existing bots of its type belong to it. */
export const kinds = [
  {
    key: 'future_hedge_grid',
    type: 'future_hedge_grid',
    title: 'bot_create_hedge_grid',
    text: 'bot_create_hedge_grid_does',
    icon: Scale,
    pair: 'futures',
    isBasket: false,
    isKindOf: undefined,
  },
] as const satisfies readonly BotKind[];
