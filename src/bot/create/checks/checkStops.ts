import { botData } from '@/bot/card/life';
import { warnIfStopDiffers } from '@/bot/change/stops/readBack';
import type { CreationResult, OrderRequest } from '@/bot/create/createOrder';
import { numberOf } from '@/network/answer/fields';

const names = [
  'profit_stop',
  'loss_stop',
  'stop_profit_percent',
  'stop_loss_percent',
  'stop_loss_percentage',
  'unrealized_stop_loss_percentage',
] as const;

/** Tells the user of a new bot where its stops are not those of the request. */
export const checkStops = (
  { gridProParam, smartRebalance }: OrderRequest,
  { orderId: id, orderType }: CreationResult,
) => {
  const sent = gridProParam ?? smartRebalance ?? {};
  const wanted = names.filter((name) => numberOf(sent[name]));
  if (!id || !wanted.length) return;
  warnIfStopDiffers({ id, orderType }, (latest) =>
    wanted.every((name) => numberOf(botData(latest)[name]) === numberOf(sent[name])),
  );
};
