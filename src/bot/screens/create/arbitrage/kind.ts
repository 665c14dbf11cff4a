import Compare from 'lucide-react-native/icons/git-compare-arrows';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.fsa,
    type: ExchangeOrderType.fsa,
    title: 'bot_create_arbitrage',
    text: 'bot_create_arbitrage_text',
    icon: Compare,
    pair: 'spot',
    form: () => import('./ArbitrageForm'),
  },
  {
    key: ExchangeOrderType.cm_fsa,
    type: ExchangeOrderType.cm_fsa,
    title: 'bot_create_arbitrage_coin',
    text: 'bot_create_arbitrage_coin_text',
    icon: Compare,
    pair: 'spot',
    form: () => import('./ArbitrageForm'),
  },
];
