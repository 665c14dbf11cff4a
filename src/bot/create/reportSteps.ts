import { ExchangeOrderType } from '@/base/trade/orderTypes';
import { isCopyType } from '@/bot/read/follows';
import { report } from '@/network/report/analytics';
import { stringEnum } from '@/network/stringEnum';
import type { OrderRequest } from './createOrder';

/** Origin of a new bot's parameters, as reported to analytics. */
export const BotStrategyType = stringEnum(
  'Manual',
  'Follow_AI',
  'Follow_Strategy',
  'Follow_leaderboard',
  'Follow_homepage_LB',
  // Preset grids, such as `btcUsdt`.
  'Moon',
);
export type BotStrategyType = keyof typeof BotStrategyType;

/** Strategy types by the copy type of the request. */
const strategyTypes: Partial<Record<string, BotStrategyType>> = {
  ai: 'Follow_AI',
  aiANDCopyStrategy: 'Follow_AI',
  copyStrategy: 'Follow_Strategy',
  ratio_rank: 'Follow_leaderboard',
  home_rank: 'Follow_homepage_LB',
  btcUsdt: 'Moon',
  ethUsdt: 'Moon',
  ethBtc: 'Moon',
};

const strategyTypeOf = ({ copyType = '' }: OrderRequest) => strategyTypes[copyType] ?? BotStrategyType.Manual;

const reportStep = (event: string, type: string, request: OrderRequest, value = type) => {
  const trend = type === ExchangeOrderType.gridV4Futures ? request.gridProParam?.trend : undefined;
  report(event, {
    value,
    value2: strategyTypeOf(request),
    ...(typeof trend === 'string' && { value3: trend }),
  });
};

/** Plain orders, which have no event for pressing the button. */
const typesWithoutEvent: ReadonlySet<ExchangeOrderType> = new Set([
  ExchangeOrderType.stopLimit,
  ExchangeOrderType.trailingStop,
]);

/** Call when the button was pressed and the form is valid. */
export const reportCreateBot = (type: ExchangeOrderType, request: OrderRequest) => {
  if (!typesWithoutEvent.has(type)) reportStep('app_create_bot_confirm1_click', type, request);
};

/** Call after the confirmation. Preset grids are reported by their own name. */
export const reportCreateConfirm = (type: ExchangeOrderType, request: OrderRequest) =>
  reportStep(
    'app_create_bot_confirm2_click',
    type,
    request,
    strategyTypeOf(request) === BotStrategyType.Moon ? request.copyType : type,
  );

/** Events for copies from a link. */
const followEvents: Partial<Record<ExchangeOrderType, string>> = {
  [ExchangeOrderType.gridV4Futures]: 'futures_gridbot_follow_confirm',
  [ExchangeOrderType.gridV4FuturesHedgeGrid]: 'gh_futures_follow_confirm',
  [ExchangeOrderType.futures_martingale]: 'fmtg_share_follow_confirm',
};

/** Call after the confirmation of a bot from a link. Only reports copies whose leader gets a share of the profit. */
export const reportFollow = (type: ExchangeOrderType, { copyType }: OrderRequest) => {
  const event = followEvents[type];
  if (event && isCopyType(copyType)) report(event);
};
