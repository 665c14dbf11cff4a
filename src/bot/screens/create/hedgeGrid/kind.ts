import Scale from 'lucide-react-native/icons/scale';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.gridV4FuturesHedgeGrid,
    type: ExchangeOrderType.gridV4FuturesHedgeGrid,
    title: 'bot_create_hedge_grid',
    text: 'bot_create_hedge_grid_text',
    icon: Scale,
    pair: 'futures',
    form: () => import('./HedgeGridForm'),
  },
];
