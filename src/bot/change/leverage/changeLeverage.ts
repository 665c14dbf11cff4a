import type { PlainMessageId } from '@/base/texts/translate';
import { changeBot, type OutcomeReporter } from '@/bot/change/changeBot';
import { defineBotChange } from '@/bot/change/defineBotChange';
import { fetchGridPreview } from '@/bot/change/gridPreview';
import { reasonText } from '@/bot/change/reasons';
import { repeatCheck } from '@/bot/change/repeatCheck';
import { seenStop } from '@/bot/change/stops/seenStops';
import { previewFields, useChangePreview, withDefaultResult } from '@/bot/change/useChangePreview';
import { LeverageSettingCheckReason } from '@/bot/futuresGrid/terms';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import type { CheckWarning } from '@/change/checks';
import { type Data, defineRecord, text } from '@/network/answer/fields';
import { SafeDecimal } from '@/network/number/SafeDecimal';

const texts: Partial<Record<string, PlainMessageId>> = {
  [LeverageSettingCheckReason.INVALID_LEVERAGE]: 'grid_futures_leverage_setting_invalid_leverage',
  [LeverageSettingCheckReason.DELTA_QUOTE_INVETMENT_TOO_SMALL]: 'grid_futures_leverage_position_list_error',
  [LeverageSettingCheckReason.INSUFFICIENT_BALANCE]: 'available_balance_not_enough',
};
/** Text for a rejected change of leverage. */
export const checkInfoLeverageSettingReason = ({ reason }: { reason?: string }): string =>
  reasonText(texts, reason);

const readLeverageCheck = withDefaultResult(
  defineRecord({
    ...previewFields,
    /** Amount transferred from the account to the bot, negative if returned. */
    delta_quote_investment: text(),
  }),
);
/** Amount returned to the account, negative if taken from it. "NaN" if unknown. */
export const returnedAmountOf = (
  info: Partial<ReturnType<typeof readLeverageCheck>> | undefined,
): SafeDecimal => new SafeDecimal(info?.delta_quote_investment ?? Number.NaN).negated();

export const leverageCheckAPI = (id: string, leverage: string) =>
  fetchGridPreview(id, 'leverage_check', { leverage }, readLeverageCheck);

/** Preview of a new leverage: the position stays the same, its margin changes. */
export const useLeverageCheckInfo = (bot: ExchangeOrder, leverage: string | undefined) =>
  useChangePreview(bot, 'leverage', leverage || undefined, (requested) =>
    leverageCheckAPI(bot.id, requested),
  );

interface NewLeverage {
  leverage: string;
  /** The returned amount as displayed, negative if taken from the account. */
  returned: SafeDecimal;
}

/**
 * Changes the leverage of a grid. If it would then be liquidated before its stop-loss, `askLiquidation` asks the user; without
 * this function, the change is sent anyway.
 */
export const changeLeverage = defineBotChange({
  // Values that the user has seen in the form. If another device has changed one of them since, nothing is sent.
  ifUnchanged: (bot) => ({
    leverage: bot.exchangeGridV4FuturesOrder?.leverage,
    // The warning about a liquidation depends on the stop-loss.
    ...seenStop(bot, 'stop-loss'),
  }),
  run: (
    bot,
    { leverage, returned }: NewLeverage,
    onOutcome?: OutcomeReporter<Data>,
    askLiquidation?: CheckWarning['ask'],
  ) =>
    changeBot(
      bot,
      'leverage',
      { leverage },
      async (requested, { check, send }) => {
        // Requests the preview again, as prices have moved since the form displayed it. The change is rejected if the server no
        // longer accepts it, or if less than `returned` would be paid out.
        await check(
          // `bot` has only the id and the pair. `bot.displayed` is the full record as the form shows it.
          repeatCheck(bot.displayed, {
            fetchPreview: () => leverageCheckAPI(bot.id, requested.leverage),
            reasonOf: checkInfoLeverageSettingReason,
            confirmedAmount: { displayed: returned, latest: returnedAmountOf },
            askLiquidation,
          }),
        );
        return send('leverage', requested);
      },
      onOutcome,
    ),
});
