import Steps from 'lucide-react-native/icons/chart-no-axes-column-decreasing';
import Layers from 'lucide-react-native/icons/layers';
import TrendingDown from 'lucide-react-native/icons/trending-down';
import type { BotKind } from '@/bot/create/BotKind';

const martingale = {
  type: 'martingale',
  // The form starts with the pair that is selected in the spot market.
  pair: 'spot',
  isBasket: false,
} as const;

export const kinds = [
  {
    ...martingale,
    key: 'martingale_single',
    title: 'bot_create_martingale_single',
    text: 'bot_create_martingale_single_does',
    icon: TrendingDown,
    isKindOf: ({ exchangeMTGOrder: bot }) => bot?.subType !== 'smart_trade' && !bot?.isMulti,
  },
  {
    ...martingale,
    key: 'martingale_multi',
    title: 'bot_create_martingale_multi',
    text: 'bot_create_martingale_multi_does',
    icon: Layers,
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
    isKindOf: ({ exchangeMTGOrder: bot }) => bot?.subType !== 'smart_trade' && bot?.isMulti === true,
  },
  // A smart trade buys once in steps, and sells by take-profit or stop-loss.
  {
    ...martingale,
    key: 'martingale_smart_trade',
    title: 'bot_create_martingale_smart_trade',
    text: 'bot_create_martingale_smart_trade_text',
    icon: Steps,
    isKindOf: ({ exchangeMTGOrder: bot }) => bot?.subType === 'smart_trade',
  },
] as const satisfies readonly BotKind[];
