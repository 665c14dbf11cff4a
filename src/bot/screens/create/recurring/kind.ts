import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import CalendarPlus from 'lucide-react-native/icons/calendar-plus';
import Timer from 'lucide-react-native/icons/timer';
import type { BotKind } from '@/bot/create/BotKind';

const purchases = {
  icon: CalendarClock,
  pair: 'spot',
  isBasket: false,
  isKindOf: undefined,
} as const;

export const kinds = [
  {
    ...purchases,
    key: 'twap',
    type: 'twap',
    title: 'bot_create_twap',
    text: 'bot_create_twap_text',
    icon: Timer,
  },
  {
    ...purchases,
    key: 'aip',
    type: 'aip',
    title: 'bot_create_aip',
    text: 'bot_create_aip_text',
  },
  {
    ...purchases,
    key: 'enhanced_aip',
    type: 'enhanced_aip',
    title: 'bot_create_enhanced_aip',
    text: 'bot_create_enhanced_aip_text',
    icon: CalendarPlus,
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
  },
] as const satisfies readonly BotKind[];
