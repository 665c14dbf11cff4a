import TrendingDown from 'lucide-react-native/icons/trending-down';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.futures_martingale,
    type: ExchangeOrderType.futures_martingale,
    title: 'bot_create_futures_martingale',
    text: 'bot_create_futures_martingale_text',
    icon: TrendingDown,
    pair: 'futures',
    form: () => import('./FuturesMartingaleForm'),
  },
];
