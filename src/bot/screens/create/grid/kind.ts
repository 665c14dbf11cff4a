import Grid from 'lucide-react-native/icons/grid-3x3';
import InfinityIcon from 'lucide-react-native/icons/infinity';
import Landmark from 'lucide-react-native/icons/landmark';
import Moon from 'lucide-react-native/icons/moon';
import Scaling from 'lucide-react-native/icons/scaling';
import TrendingDown from 'lucide-react-native/icons/trending-down';
import { ExchangeOrderType } from '@/base/trade/orderTypes';
import type { BotKind } from '@/bot/create/BotKind';

const form = () => import('./GridForm');
const moonForm = () => import('./MoonGridForm');
const loanForm = () => import('./LoanGridForm');
/** A moon grid runs as a plain grid, and is created again as one. */
const never = () => false;

export const kinds: readonly BotKind[] = [
  {
    key: ExchangeOrderType.gridV5,
    type: ExchangeOrderType.gridV5,
    title: 'bot_create_grid',
    text: 'bot_create_grid_text',
    icon: Grid,
    pair: 'spot',
    form,
  },
  {
    key: 'btcUsdt',
    type: ExchangeOrderType.gridV5,
    title: 'bot_create_moon_btc',
    text: 'bot_create_moon_btc_text',
    icon: Moon,
    pair: { base: 'BTC', quote: 'USDT' },
    form: moonForm,
    isKindOf: never,
  },
  {
    key: 'ethUsdt',
    type: ExchangeOrderType.gridV5,
    title: 'bot_create_moon_eth',
    text: 'bot_create_moon_eth_text',
    icon: Moon,
    pair: { base: 'ETH', quote: 'USDT' },
    form: moonForm,
    isKindOf: never,
  },
  {
    key: 'ethBtc',
    type: ExchangeOrderType.gridV5,
    title: 'bot_create_moon_eth_btc',
    text: 'bot_create_moon_eth_btc_text',
    icon: Moon,
    pair: { base: 'ETH', quote: 'BTC' },
    form: moonForm,
    isKindOf: never,
  },
  {
    key: ExchangeOrderType.ig,
    type: ExchangeOrderType.ig,
    title: 'bot_create_infinity',
    text: 'bot_create_infinity_text',
    icon: InfinityIcon,
    pair: 'spot',
    form: () => import('./InfinityGridForm'),
  },
  {
    key: ExchangeOrderType.gridShort,
    type: ExchangeOrderType.gridShort,
    title: 'bot_create_short',
    text: 'bot_create_short_text',
    icon: TrendingDown,
    pair: 'spot',
    form,
  },
  {
    key: ExchangeOrderType.gridLoan,
    type: ExchangeOrderType.gridLoan,
    title: 'bot_create_loan',
    text: 'bot_create_loan_text',
    icon: Landmark,
    pair: 'spot',
    form: loanForm,
  },
  {
    key: ExchangeOrderType.gridLeverage,
    type: ExchangeOrderType.gridLeverage,
    title: 'bot_create_leverage',
    text: 'bot_create_leverage_text',
    icon: Scaling,
    pair: 'spot',
    form: loanForm,
  },
];
