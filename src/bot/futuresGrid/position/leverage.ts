import { GridFuturesTrend } from '@/base/trade/orderTypes';
import type { PlainMessageId } from '@/base/texts/translate';
import { SafeDecimal } from '@/network/number/SafeDecimal';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Data } from '@/trade_api/orders/fields';
import { reasonText } from '../adjust/reasons';
import { changeBot, postChange, type Tell } from '../changeBot';
import { leverageCheckAPI } from '../requests/changes';
import { LeverageSettingCheckReason } from '../terms';
import { type CheckInfo, useCheck } from '../useCheck';

const texts: Partial<Record<string, PlainMessageId>> = {
  [LeverageSettingCheckReason.INVALID_LEVERAGE]: 'grid_futures_leverage_setting_invalid_leverage',
  [LeverageSettingCheckReason.DELTA_QUOTE_INVETMENT_TOO_SMALL]: 'grid_futures_leverage_position_list_error',
  [LeverageSettingCheckReason.INSUFFICIENT_BALANCE]: 'available_balance_not_enough',
};
/** Why a grid can't have another leverage. */
export const checkInfoLeverageSettingReason = ({ reason }: { reason?: string }): string =>
  reasonText(texts, reason);

/** What another leverage would come to: the position stays, and the money under it changes. */
export const useLeverageCheckInfo = (bot: ExchangeOrder, leverage: string | undefined) =>
  useCheck(bot, 'leverage', leverage || undefined, (wanted) => leverageCheckAPI(bot.id, wanted));

export const changeLeverage = (bot: ExchangeOrder, leverage: string, tell?: Tell<Data>) =>
  changeBot(
    bot,
    'leverage',
    { leverage },
    (chosen, { send }) => send((once) => postChange(bot, 'leverage', chosen, once)),
    tell,
  );

/** By which part of itself a price moves; nothing where there was none before, or is none any more. */
const ratioOf = (before?: string, after?: string): string | undefined => {
  const [old, next] = [new SafeDecimal(before), new SafeDecimal(after)];
  return old.greaterThan(0) && next.greaterThan(0) ? next.minus(old).div(old).toFixed() : undefined;
};

/** How a change moves the prices at which a grid is liquidated, of those that its direction has. */
export const liquidationChange = (trend: string, info?: CheckInfo) => ({
  liqUpRatio:
    info && trend !== GridFuturesTrend.long
      ? ratioOf(info.estimate_liquidation_price_up, info.estimate_liquidation_price_up_after)
      : undefined,
  liqDownRatio:
    info && trend !== GridFuturesTrend.short
      ? ratioOf(info.estimate_liquidation_price_down, info.estimate_liquidation_price_down_after)
      : undefined,
});
