import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import Timer from 'lucide-react-native/icons/timer';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.twap,
    type: ExchangeOrderType.twap,
    title: 'bot_create_twap',
    text: 'bot_create_twap_text',
    icon: Timer,
    pair: 'spot',
    form: () => import('./TwapForm'),
  },
  {
    key: ExchangeOrderType.aip,
    type: ExchangeOrderType.aip,
    title: 'bot_create_aip',
    text: 'bot_create_aip_text',
    icon: CalendarClock,
    pair: 'spot',
    form: () => import('./RecurringForm'),
  },
  {
    key: ExchangeOrderType.enhanced_aip,
    type: ExchangeOrderType.enhanced_aip,
    title: 'bot_create_enhanced_aip',
    text: 'bot_create_enhanced_aip_text',
    icon: CalendarClock,
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
    form: () => import('./RecurringForm'),
  },
];
