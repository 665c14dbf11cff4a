import ChartPie from 'lucide-react-native/icons/chart-pie';
import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

export const kinds: readonly BotKind[] = [
  {
    key: 'smart_rebalance_multi_coins',
    type: ExchangeOrderType.SR,
    title: 'bot_create_rebalance',
    text: 'bot_create_rebalance_text',
    icon: ChartPie,
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
    form: () => import('./RebalanceForm'),
    isKindOf: ({ exchangeSROrder: bot }) => bot?.subType === 'multi_coins',
  },
  {
    key: 'smart_rebalance_double_coins',
    type: ExchangeOrderType.SR,
    title: 'bot_create_rebalance_double',
    text: 'bot_create_rebalance_double_text',
    icon: ArrowLeftRight,
    pair: { base: 'BTC', quote: 'USDT' },
    isBasket: true,
    form: () => import('./RebalanceForm'),
    isKindOf: ({ exchangeSROrder: bot }) => bot?.subType === 'double_coins',
  },
];
