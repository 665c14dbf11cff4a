import Copy from 'lucide-react-native/icons/copy';
import Crosshair from 'lucide-react-native/icons/crosshair';
import ArrowDown from 'lucide-react-native/icons/arrow-down-to-line';
import ArrowUp from 'lucide-react-native/icons/arrow-up-to-line';
import Pause from 'lucide-react-native/icons/octagon-pause';
import Footprints from 'lucide-react-native/icons/footprints';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.smartTrade,
    type: ExchangeOrderType.smartTrade,
    title: 'bot_create_smart_trade',
    text: 'bot_create_smart_trade_text',
    icon: Crosshair,
    pair: 'spot',
    form: () => import('./OrderForm'),
  },
  {
    key: ExchangeOrderType.trailingBuy,
    type: ExchangeOrderType.smartTrade,
    title: 'bot_create_trailing_buy',
    text: 'bot_create_trailing_buy_text',
    icon: ArrowDown,
    pair: 'spot',
    form: () => import('./OrderForm'),
    isKindOf: ({ exchangeSmartTradeOrder: bot }) => bot?.smartType === 'smart_trade_buy_only',
  },
  {
    key: ExchangeOrderType.trailingSell,
    type: ExchangeOrderType.smartTrade,
    title: 'bot_create_trailing_sell',
    text: 'bot_create_trailing_sell_text',
    icon: ArrowUp,
    pair: 'spot',
    form: () => import('./OrderForm'),
    isKindOf: ({ exchangeSmartTradeOrder: bot }) => bot?.smartType === 'smart_trade_sell_only',
  },
  {
    key: ExchangeOrderType.stopLimit,
    type: ExchangeOrderType.stopLimit,
    title: 'bot_create_stop_limit',
    text: 'bot_create_stop_limit_text',
    icon: Pause,
    pair: 'spot',
    form: () => import('./OrderForm'),
  },
  {
    key: ExchangeOrderType.trailingStop,
    type: ExchangeOrderType.trailingStop,
    title: 'bot_create_trailing_stop',
    text: 'bot_create_trailing_stop_text',
    icon: Footprints,
    pair: 'spot',
    form: () => import('./OrderForm'),
  },
  {
    key: ExchangeOrderType.SC,
    type: ExchangeOrderType.SC,
    title: 'bot_create_smart_copy',
    text: 'bot_create_smart_copy_text',
    icon: Copy,
    pair: 'spot',
    form: () => import('./SmartCopyForm'),
  },
];
