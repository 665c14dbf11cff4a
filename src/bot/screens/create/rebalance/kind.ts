import ArrowLeftRight from 'lucide-react-native/icons/arrow-left-right';
import ChartPie from 'lucide-react-native/icons/chart-pie';
import type { BotKind } from '@/bot/create/BotKind';

const rebalance = {
  type: 'smart_rebalance',
  // All coins of the basket are traded against this quote coin. The base coin is only needed for the request.
  pair: { base: 'BTC', quote: 'USDT' },
  isBasket: true,
} as const;

export const kinds = [
  {
    ...rebalance,
    key: 'smart_rebalance_multi_coins',
    title: 'bot_create_rebalance',
    text: 'bot_create_rebalance_text',
    icon: ChartPie,
    isKindOf: ({ exchangeSROrder: bot }) => bot?.subType === 'multi_coins',
  },
  {
    ...rebalance,
    key: 'smart_rebalance_double_coins',
    title: 'bot_create_rebalance_double',
    text: 'bot_create_rebalance_text',
    icon: ArrowLeftRight,
    isKindOf: ({ exchangeSROrder: bot }) => bot?.subType === 'double_coins',
  },
] as const satisfies readonly BotKind[];
