import { named } from '@/network/named';
import { report } from '@/network/report/analytics';
import type { OrderRequest } from '@/trade_api/bots/createOrder';

/** How the parameters of a new bot came about. */
export const BotStrategyType = named(
  'Manual',
  'Follow_AI',
  'Follow_Strategy',
  'Follow_leaderboard',
  'Follow_homepage_LB',
  'Moon',
);
export type BotStrategyType = keyof typeof BotStrategyType;

const ways: Partial<Record<string, BotStrategyType>> = {
  ai: 'Follow_AI',
  aiANDCopyStrategy: 'Follow_AI',
  copyStrategy: 'Follow_Strategy',
  ratio_rank: 'Follow_leaderboard',
  home_rank: 'Follow_homepage_LB',
  btcUsdt: 'Moon',
  ethUsdt: 'Moon',
  ethBtc: 'Moon',
};

const reportStep = (event: string) => (key: string, request: OrderRequest) => {
  const trend = request.gridProParam?.trend;
  report(event, {
    value: key,
    value2: ways[request.copyType ?? ''] ?? BotStrategyType.Manual,
    ...(typeof trend === 'string' && { value3: trend }),
  });
};

/** The button was pressed, and the form is filled in well. */
export const reportCreateBot = reportStep('app_create_bot_confirm1_click');
/** The user has said yes to the confirm sheet. */
export const reportCreateConfirm = reportStep('app_create_bot_confirm2_click');
