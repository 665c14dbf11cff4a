import Gift from 'lucide-react-native/icons/gift';
import Trophy from 'lucide-react-native/icons/trophy';
import type { BotKind } from '@/bot/create/BotKind';

/** Kinds that aren't in the catalogue: they open from a bonus, a campaign or a ranking. `../forms.ts` has their forms. */
export const presetGrids = {
  bonus: 'BONUS_GRID',
  activity: 'RISK_LESS_GRID',
  hedgeActivity: 'RISK_LESS_HEDGE',
  rankedSpot: 'RANKED_GRID',
  rankedFutures: 'RANKED_FUTURES_GRID',
} as const;
const presetKeys: ReadonlySet<string> = new Set(Object.values(presetGrids));
export const isPresetGrid = (key = ''): boolean => presetKeys.has(key);

const common = {
  type: 'future_grid_v4',
  icon: Gift,
  pair: 'futures',
  isBasket: false,
  // No existing bot belongs to these kinds: to create one again, the form of regular grids opens.
  isKindOf: () => false,
} as const;

export const kinds = [
  {
    ...common,
    key: presetGrids.bonus,
    title: 'bot_create_bonus_grid',
    text: 'bot_create_bonus_grid_text',
  },
  {
    ...common,
    key: presetGrids.activity,
    title: 'bot_create_ready_grid',
    text: 'bot_create_futures_grid_text',
  },
  {
    ...common,
    key: presetGrids.hedgeActivity,
    type: 'future_hedge_grid',
    title: 'bot_create_ready_hedge',
    text: 'bot_create_hedge_grid_does',
  },
  {
    ...common,
    key: presetGrids.rankedSpot,
    type: 'grid_v5',
    icon: Trophy,
    pair: 'spot',
    title: 'word_spot_grid',
    text: 'bot_create_grid_does',
  },
  {
    ...common,
    key: presetGrids.rankedFutures,
    icon: Trophy,
    title: 'word_futures_grid',
    text: 'bot_create_futures_grid_text',
  },
] as const satisfies readonly BotKind[];
