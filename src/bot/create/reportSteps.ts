import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isCopyType } from '@/bot/read/follows';
import { named } from '@/network/named';
import { report } from '@/network/report/analytics';
import type { OrderRequest } from './createOrder';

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

const wayOf = ({ copyType = '' }: OrderRequest) => ways[copyType] ?? BotStrategyType.Manual;

const reportStep = (event: string, type: string, request: OrderRequest, value = type) => {
  const trend = type === ExchangeOrderType.gridV4Futures ? request.gridProParam?.trend : undefined;
  report(event, {
    value,
    value2: wayOf(request),
    ...(typeof trend === 'string' && { value3: trend }),
  });
};

/** Plain orders, whose forms don't count presses. */
const uncounted: ReadonlySet<ExchangeOrderType> = new Set([
  ExchangeOrderType.stopLimit,
  ExchangeOrderType.trailingStop,
]);

/** The button was pressed, and the form is filled in well. */
export const reportCreateBot = (type: ExchangeOrderType, request: OrderRequest) => {
  if (!uncounted.has(type)) reportStep('app_create_bot_confirm1_click', type, request);
};

/** The user has said yes to the confirm sheet. A preset grid is known by its own name here. */
export const reportCreateConfirm = (type: ExchangeOrderType, request: OrderRequest) =>
  reportStep(
    'app_create_bot_confirm2_click',
    type,
    request,
    wayOf(request) === BotStrategyType.Moon ? request.copyType : type,
  );

/** Kinds whose copies from a link are counted. */
const followEvents: Partial<Record<ExchangeOrderType, string>> = {
  [ExchangeOrderType.gridV4Futures]: 'futures_gridbot_follow_confirm',
  [ExchangeOrderType.gridV4FuturesHedgeGrid]: 'gh_futures_follow_confirm',
  [ExchangeOrderType.futures_martingale]: 'fmtg_share_follow_confirm',
};

/** The user has said yes to a bot like one that somebody has shared by its link. A proposal follows nobody. */
export const reportFollow = (type: ExchangeOrderType, { copyType }: OrderRequest) => {
  const event = followEvents[type];
  if (event && isCopyType(copyType)) report(event);
};
