import { botData } from '@/bot/card/botState';
import { warnIfStopDiffers } from '@/bot/change/stops/readBack';
import type { CreationResult, OrderRequest } from '@/bot/create/createOrder';
import { toNumberOrZero } from '@/network/answer/fields';

/** Two fields each for grids, rebalancing bots and martingales. */
const stopFields = [
  'profit_stop',
  'loss_stop',
  'stop_profit_percent',
  'stop_loss_percent',
  'stop_loss_percentage',
  'unrealized_stop_loss_percentage',
] as const;

/** Warns if a new bot has other stops than requested. */
export const checkStops = (
  { gridProParam, smartRebalance }: OrderRequest,
  { orderId: id, orderType }: CreationResult,
) => {
  const sent = gridProParam ?? smartRebalance ?? {};
  const requestedStops = stopFields.filter((name) => toNumberOrZero(sent[name]));
  if (!id || !requestedStops.length) return;
  warnIfStopDiffers({ id, orderType }, (latest) =>
    requestedStops.every((name) => toNumberOrZero(botData(latest)[name]) === toNumberOrZero(sent[name])),
  );
};
