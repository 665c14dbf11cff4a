import Scale from 'lucide-react-native/icons/scale';
import type { BotKind } from '@/bot/create/BotKind';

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
