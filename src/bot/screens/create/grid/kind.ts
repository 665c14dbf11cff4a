import Bitcoin from 'lucide-react-native/icons/bitcoin';
import Flip from 'lucide-react-native/icons/flip-vertical-2';
import Gem from 'lucide-react-native/icons/gem';
import Grid from 'lucide-react-native/icons/grid-3x3';
import InfinityIcon from 'lucide-react-native/icons/infinity';
import Landmark from 'lucide-react-native/icons/landmark';
import Moon from 'lucide-react-native/icons/moon';
import Scaling from 'lucide-react-native/icons/scaling';
import type { BotKind } from '@/bot/create/BotKind';

const grid = {
  pair: 'spot',
  isBasket: false,
  // Several kinds can have the same `type`. To create an existing bot again, the app searches the kinds of its type for the one
  // whose `isKindOf` returns true. If there is none, it takes the one without `isKindOf`.
  isKindOf: undefined,
} as const;
/** Moon grids have a wide range, so that they can run for years without changes. */
const moon = {
  ...grid,
  type: 'grid_v5',
  icon: Moon,
  // The server stores moon grids as regular grids, so creating one again opens the form for regular grids.
  isKindOf: () => false,
} as const;

/** Grids for the spot market. `../forms` lists their forms by `key`. */
export const kinds = [
  {
    ...grid,
    key: 'grid_v5',
    type: 'grid_v5',
    title: 'word_spot_grid',
    text: 'bot_create_grid_does',
    icon: Grid,
  },
  {
    ...moon,
    key: 'btcUsdt',
    title: 'bot_create_moon_btc',
    text: 'bot_create_moon_btc_text',
    icon: Bitcoin,
    pair: { base: 'BTC', quote: 'USDT' },
  },
  {
    ...moon,
    key: 'ethUsdt',
    title: 'bot_create_moon_eth',
    text: 'bot_create_moon_eth_text',
    icon: Gem,
    pair: { base: 'ETH', quote: 'USDT' },
  },
  {
    ...moon,
    key: 'ethBtc',
    title: 'bot_create_moon_eth_btc',
    text: 'bot_create_moon_eth_btc_does',
    pair: { base: 'ETH', quote: 'BTC' },
  },
  {
    ...grid,
    key: 'ig',
    type: 'ig',
    title: 'bot_create_infinity',
    text: 'bot_create_infinity_text',
    icon: InfinityIcon,
  },
  {
    ...grid,
    key: 'gridShort',
    type: 'gridShort',
    title: 'bot_create_short',
    text: 'bot_create_short_does',
    icon: Flip,
  },
  {
    ...grid,
    key: 'gridLoan',
    type: 'gridLoan',
    title: 'word_loan_grid',
    text: 'bot_create_loan_text',
    icon: Landmark,
  },
  {
    ...grid,
    key: 'gridLeverage',
    type: 'gridLeverage',
    title: 'word_leverage_grid',
    text: 'bot_create_leverage_text',
    icon: Scaling,
  },
] as const satisfies readonly BotKind[];
