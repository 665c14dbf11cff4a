import TrendingDown from 'lucide-react-native/icons/trending-down';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds = [
  {
    key: 'futures_martingale',
    type: 'futures_martingale',
    title: 'bot_create_futures_martingale',
    text: 'bot_create_futures_martingale_does',
    icon: TrendingDown,
    pair: 'futures',
    isBasket: false,
    // No other kind has this type, so all of its bots belong here.
    isKindOf: undefined,
  },
] as const satisfies readonly BotKind[];
