import CalendarClock from 'lucide-react-native/icons/calendar-clock';
import CalendarPlus from 'lucide-react-native/icons/calendar-plus';
import Timer from 'lucide-react-native/icons/timer';
import type { BotKind } from '@/bot/create/BotKind';

/** Common properties of the bots below, which trade at regular times. */
const commonProperties = {
  icon: CalendarClock,
  pair: 'spot',
  isBasket: false,
  // Only needed for kinds that share a type.
  isKindOf: undefined,
} as const;

export const kinds = [
  {
    // Buys or sells one large amount in small parts.
    ...commonProperties,
    key: 'twap',
    type: 'twap',
    title: 'bot_create_twap',
    text: 'bot_create_twap_text',
    icon: Timer,
  },
  {
    // Recurring purchases of one coin.
    ...commonProperties,
    key: 'aip',
    type: 'aip',
    title: 'bot_create_aip',
    text: 'bot_create_aip_text',
  },
  {
    // Recurring purchases of several coins.
    ...commonProperties,
    key: 'enhanced_aip',
    type: 'enhanced_aip',
    title: 'bot_create_enhanced_aip',
    text: 'bot_create_enhanced_aip_text',
    icon: CalendarPlus,
    // All coins are bought with this quote coin. The request needs a base coin, too.
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
  },
] as const satisfies readonly BotKind[];
