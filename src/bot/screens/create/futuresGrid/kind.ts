import ChartCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import Moon from 'lucide-react-native/icons/moon';
import Shield from 'lucide-react-native/icons/shield';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

const form = () => import('./FuturesGridForm');

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.gridV4Futures,
    type: ExchangeOrderType.gridV4Futures,
    title: 'bot_create_futures_grid',
    text: 'bot_create_futures_grid_text',
    icon: ChartCombined,
    pair: 'futures',
    form,
  },
  {
    key: 'LOAN_GRID',
    type: ExchangeOrderType.gridV4Futures,
    title: 'bot_create_futures_loan_grid',
    text: 'bot_create_futures_loan_grid_text',
    icon: ChartCombined,
    pair: 'coinMargined',
    form,
    isKindOf: ({ exchangeGridV4FuturesOrder: grid }) => grid?.cate_type === 'LOAN_GRID',
  },
  {
    key: 'LEVERAGE_GRID',
    type: ExchangeOrderType.gridV4Futures,
    title: 'bot_create_futures_leverage_grid',
    text: 'bot_create_futures_leverage_grid_text',
    icon: ChartCombined,
    pair: 'coinMargined',
    form,
    isKindOf: ({ exchangeGridV4FuturesOrder: grid }) => grid?.cate_type === 'LEVERAGE_GRID',
  },
  {
    key: 'HEDGING_GRID',
    type: ExchangeOrderType.gridV4Futures,
    title: 'bot_create_futures_hedged',
    text: 'bot_create_futures_hedged_text',
    icon: Shield,
    pair: 'coinMargined',
    form,
    isKindOf: ({ exchangeGridV4FuturesOrder: grid }) => grid?.customType === 'hedging',
  },
  {
    key: 'FuturesMoonGrid',
    type: ExchangeOrderType.gridV4Futures,
    title: 'bot_create_futures_moon',
    text: 'bot_create_futures_moon_text',
    icon: Moon,
    pair: { base: 'BTC.PERP', quote: 'USDT' },
    form,
    isKindOf: ({ exchangeGridV4FuturesOrder: grid, quote }) =>
      grid?.cate_type === 'FUTURES_MOON' && quote !== 'BTC',
  },
  {
    key: 'FuturesMoonGridForEB',
    type: ExchangeOrderType.gridV4Futures,
    title: 'bot_create_futures_moon_eb',
    text: 'bot_create_futures_moon_eb_text',
    icon: Moon,
    pair: { base: 'ETH.PERP', quote: 'BTC' },
    form,
    isKindOf: ({ exchangeGridV4FuturesOrder: grid, base, quote }) =>
      grid?.cate_type === 'FUTURES_MOON' && base === 'ETH.PERP' && quote === 'BTC',
  },
];
