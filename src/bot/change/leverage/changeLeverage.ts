import type { Observable } from 'rxjs';
import type { PlainMessageId } from '@/base/texts/translate';
import { LeverageSettingCheckReason } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import type { Data } from '@/trade_api/orders/fields';
import { changeBot, type Tell } from '../changeBot';
import { checkGrid } from '../checkGrid';
import { reasonText } from '../reasons';
import { type CheckInfo, useCheck } from '../useCheck';

const texts: Partial<Record<string, PlainMessageId>> = {
  [LeverageSettingCheckReason.INVALID_LEVERAGE]: 'grid_futures_leverage_setting_invalid_leverage',
  [LeverageSettingCheckReason.DELTA_QUOTE_INVETMENT_TOO_SMALL]: 'grid_futures_leverage_position_list_error',
  [LeverageSettingCheckReason.INSUFFICIENT_BALANCE]: 'available_balance_not_enough',
};
/** Why a grid can't have another leverage. */
export const checkInfoLeverageSettingReason = ({ reason }: { reason?: string }): string =>
  reasonText(texts, reason);

export interface LeverageCheckInfo extends CheckInfo {
  /** What leaves the account for the bot, or comes back with a minus. */
  delta_quote_investment?: string;
}
export const leverageCheckAPI = (id: string, leverage: string) =>
  checkGrid<LeverageCheckInfo>(id, 'leverage_check', { leverage });

/** What another leverage would come to: the position stays, and the money under it changes. */
export const useLeverageCheckInfo = (bot: ExchangeOrder, leverage: string | undefined) =>
  useCheck(bot, 'leverage', leverage || undefined, (wanted) => leverageCheckAPI(bot.id, wanted));

/** Gives a grid another leverage; after a yes, where one is asked for. */
export const changeLeverage = (
  bot: ExchangeOrder,
  leverage: string,
  tell?: Tell<Data>,
  confirm?: () => Observable<boolean>,
) =>
  changeBot(
    bot,
    'leverage',
    { leverage },
    async (chosen, { ask, send }) => {
      if (confirm) await ask(confirm());
      return send('leverage', chosen);
    },
    tell,
  );
