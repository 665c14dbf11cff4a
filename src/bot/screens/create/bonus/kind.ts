import Gift from 'lucide-react-native/icons/gift';
import type { BotKind } from '@/bot/create/BotKind';

/** The keys of futures grids that can't be chosen freely: who has a bonus or an activity is led to them. */
export const givenGrids = { bonus: 'BONUS_GRID', activity: 'RISK_LESS_GRID' } as const;

const common = {
  type: 'future_grid_v4',
  icon: Gift,
  pair: 'futures',
  isBasket: false,
  // A bonus is used once: such a bot is created again as any other futures grid.
  isKindOf: () => false,
} as const;

export const kinds = [
  {
    ...common,
    key: givenGrids.bonus,
    title: 'bot_create_bonus_grid',
    text: 'bot_create_bonus_grid_text',
    form: () => import('./BonusGridForm'),
  },
  {
    ...common,
    key: givenGrids.activity,
    title: 'bot_create_ready_grid',
    text: 'bot_create_ready_grid_text',
    form: () => import('./RiskLessForm'),
  },
] as const satisfies readonly BotKind[];
