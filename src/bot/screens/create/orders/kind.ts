import ArrowDown from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUp from 'lucide-react-native/icons/arrow-up-to-line';
import Copy from 'lucide-react-native/icons/copy';
import Crosshair from 'lucide-react-native/icons/crosshair';
import Footprints from 'lucide-react-native/icons/footprints';
import Pause from 'lucide-react-native/icons/octagon-pause';
import type { BotKind } from '@/bot/create/BotKind';

/** Defaults. Without `isKindOf`, a kind matches all bots of its type that no other kind matches. */
const defaults = {
  pair: 'spot',
  isBasket: false,
  isKindOf: undefined,
} as const;

/** Single orders, and copies of an expert's signals, which the server runs as bots. Forms are listed by `key` in `../forms`. */
export const kinds = [
  {
    ...defaults,
    key: 'smartTrade',
    type: 'smartTrade',
    title: 'bot_create_smart_trade',
    text: 'bot_create_smart_trade_does',
    icon: Crosshair,
  },
  {
    ...defaults,
    key: 'trailingBuy',
    type: 'smartTrade',
    title: 'bot_create_trailing_buy',
    text: 'bot_create_trailing_buy_text',
    icon: ArrowDown,
    isKindOf: ({ exchangeSmartTradeOrder: bot }) => bot?.smartType === 'smart_trade_buy_only',
  },
  {
    ...defaults,
    key: 'trailingSell',
    type: 'smartTrade',
    title: 'bot_create_trailing_sell',
    text: 'bot_create_trailing_sell_text',
    icon: ArrowUp,
    isKindOf: ({ exchangeSmartTradeOrder: bot }) => bot?.smartType === 'smart_trade_sell_only',
  },
  {
    ...defaults,
    key: 'stopLimit',
    type: 'stopLimit',
    title: 'bot_create_stop_limit',
    text: 'bot_create_stop_limit_text',
    icon: Pause,
  },
  {
    ...defaults,
    key: 'trailingStop',
    type: 'trailingStop',
    title: 'bot_create_trailing_stop',
    text: 'bot_create_trailing_stop_does',
    icon: Footprints,
  },
  {
    ...defaults,
    key: 'smart_copy',
    type: 'smart_copy',
    title: 'bot_create_smart_copy',
    text: 'bot_create_smart_copy_text',
    icon: Copy,
  },
] as const satisfies readonly BotKind[];
