import TrendingDown from 'lucide-react-native/icons/trending-down';
import Layers from 'lucide-react-native/icons/layers';
import Crosshair from 'lucide-react-native/icons/crosshair';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: 'martingale_single',
    type: ExchangeOrderType.martingale,
    title: 'bot_create_martingale_single',
    text: 'bot_create_martingale_single_text',
    icon: TrendingDown,
    pair: 'spot',
    form: () => import('./MartingaleForm'),
    isKindOf: ({ exchangeMTGOrder: bot }) => bot?.subType !== 'smart_trade' && !bot?.isMulti,
  },
  {
    key: 'martingale_multi',
    type: ExchangeOrderType.martingale,
    title: 'bot_create_martingale_multi',
    text: 'bot_create_martingale_multi_text',
    icon: Layers,
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
    form: () => import('./MartingaleForm'),
    isKindOf: ({ exchangeMTGOrder: bot }) => bot?.subType !== 'smart_trade' && bot?.isMulti === true,
  },
  {
    key: 'martingale_smart_trade',
    type: ExchangeOrderType.martingale,
    title: 'bot_create_martingale_smart_trade',
    text: 'bot_create_martingale_smart_trade_text',
    icon: Crosshair,
    pair: 'spot',
    form: () => import('./MartingaleForm'),
    isKindOf: ({ exchangeMTGOrder: bot }) => bot?.subType === 'smart_trade',
  },
];
