import ChartCombined from 'lucide-react-native/icons/chart-no-axes-combined';
import Landmark from 'lucide-react-native/icons/landmark';
import Moon from 'lucide-react-native/icons/moon';
import MoonStar from 'lucide-react-native/icons/moon-star';
import Scaling from 'lucide-react-native/icons/scaling';
import Shield from 'lucide-react-native/icons/shield';
import type { BotKind } from '@/bot/create/BotKind';

const grid = {
  type: 'future_grid_v4',
  icon: ChartCombined,
  isBasket: false,
} as const;

export const kinds = [
  {
    ...grid,
    key: 'future_grid_v4',
    title: 'word_futures_grid',
    text: 'bot_create_futures_grid_text',
    // Includes coin-margined pairs, unlike "futures".
    pair: 'anyFutures',
    // Bots that match none of the kinds below belong to this one.
    isKindOf: undefined,
  },
  // Both use the coin as margin: loan grids earn dollars, and leverage grids the coin itself.
  {
    ...grid,
    key: 'LOAN_GRID',
    title: 'word_loan_grid',
    text: 'bot_create_futures_loan_grid_does',
    icon: Landmark,
    pair: 'coinMargined',
    isKindOf: ({ exchangeGridV4FuturesOrder: bot }) => bot?.cate_type === 'LOAN_GRID',
  },
  {
    ...grid,
    key: 'LEVERAGE_GRID',
    title: 'word_leverage_grid',
    text: 'bot_create_futures_leverage_grid_does',
    icon: Scaling,
    pair: 'coinMargined',
    isKindOf: ({ exchangeGridV4FuturesOrder: bot }) => bot?.cate_type === 'LEVERAGE_GRID',
  },
  {
    ...grid,
    key: 'HEDGING_GRID',
    title: 'bot_create_futures_hedged',
    text: 'bot_create_futures_hedged_does',
    icon: Shield,
    pair: 'coinMargined',
    // Hedged grids have no category (`cate_type`) of their own: the app stores a `customType` with them.
    isKindOf: ({ exchangeGridV4FuturesOrder: bot }) => bot?.customType === 'hedging',
  },
  // Moon grids are wide, with little leverage. This one is for ETH/BTC only, and must precede `FuturesMoonGrid`, which also
  // matches its bots.
  {
    ...grid,
    key: 'FuturesMoonGridForEB',
    title: 'bot_create_futures_moon_eb',
    text: 'bot_create_futures_moon_eb_text',
    icon: MoonStar,
    pair: { base: 'ETH.PERP', quote: 'BTC' },
    isKindOf: ({ exchangeGridV4FuturesOrder: bot, base, quote }) =>
      bot?.cate_type === 'FUTURES_MOON' && base === 'ETH.PERP' && quote === 'BTC',
  },
  {
    ...grid,
    key: 'FuturesMoonGrid',
    title: 'bot_create_futures_moon',
    text: 'bot_create_futures_moon_text',
    icon: Moon,
    pair: 'futures',
    isKindOf: ({ exchangeGridV4FuturesOrder: bot }) => bot?.cate_type === 'FUTURES_MOON',
  },
] as const satisfies readonly BotKind[];
