import { $st } from '@/base/texts/translate';
import type { PositionRisks } from '@/bot/change/position/triggers';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { showPersistentNotice } from '@/component/alert/showPersistentNotice';
import { confirmLateStopLoss } from './confirmLateStopLoss';

const stopTexts = {
  'stop-loss': { title: 'running_stop_sl', text: 'bot_trigger_sl_before' },
  'stop-profit': { title: 'word_take_profit', text: 'bot_trigger_tp_before' },
} as const satisfies Record<StopName, unknown>;

/** Warns that a stop would end the bot before the price reaches the trigger of the position change. */
export const earlyStopWarning = (stop: StopName) => $st(stopTexts[stop].text);

const confirmStopRemoval = (stop: StopName) =>
  AlertOb({
    title: $st(stopTexts[stop].title),
    content: earlyStopWarning(stop),
    okText: $st('bot_position_risk_go'),
  });

/**
 * Confirmations for a position change that waits for a trigger price. `conflictingStop` would end the bot before the price gets
 * there, so the change removes this stop if the user agrees.
 */
export const riskConfirmations = (conflictingStop: StopName | undefined): PositionRisks => ({
  conflictingStop,
  confirmStopRemoval: conflictingStop && (() => confirmStopRemoval(conflictingStop)),
  // `confirmLateStopLoss` warns that the bot would be liquidated before it reaches its stop-loss. Without a stop-loss, it isn't
  // needed.
  askLiquidation: conflictingStop === 'stop-loss' ? undefined : confirmLateStopLoss,
});

/** Reports the outcome of a position change. Also reports if the stop was removed although the change failed. */
export const reportPositionChange =
  (conflictingStop: StopName | undefined, successText: string) => (outcome: ChangeOutcome) => {
    reportOutcome(successText)(outcome);
    // `outcome.done` counts the accepted requests. The first one removes the stop.
    if (conflictingStop && outcome.status !== 'accepted' && outcome.done)
      showPersistentNotice(
        { title: $st(stopTexts[conflictingStop].title), content: $st('bot_trigger_stop_gone') },
        'removed stop',
      );
  };
