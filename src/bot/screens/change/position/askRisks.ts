import { $st } from '@/base/texts/translate';
import type { Risks } from '@/bot/change/position/triggers';
import type { StopName } from '@/bot/futuresGrid/stopEntry';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import { AlertOb } from '@/component/alert/AlertOb';
import { toast } from '@/component/toast/toast';
import { askLiquidation } from './askLiquidation';

const words = {
  'stop-loss': { title: 'running_stop_sl', text: 'bot_trigger_sl_before' },
  'stop-profit': { title: 'word_take_profit', text: 'bot_trigger_tp_before' },
} as const satisfies Record<StopName, unknown>;

/** What becomes of a stop that would end the bot before its price is reached. */
export const inTheWayText = (stop: StopName) => $st(words[stop].text);

const askWithout = (stop: StopName) =>
  AlertOb({
    title: $st(words[stop].title),
    content: inTheWayText(stop),
    okText: $st('bot_position_risk_go'),
  });

/** How the user is asked about all that a change of the position puts at risk. */
export const risksOf = (inTheWay: StopName | undefined): Risks => ({
  inTheWay,
  askWithout: inTheWay && (() => askWithout(inTheWay)),
  // Without it, nothing has to come before the liquidation.
  askLiquidation: inTheWay === 'stop-loss' ? undefined : askLiquidation,
});

/** Tells, too, when the stop is gone, and its reason with it. */
export const tellWithout = (inTheWay: StopName | undefined, done: string) => (end: ChangeOutcome) => {
  reportOutcome(done)(end);
  if (inTheWay && end.end !== 'accepted' && end.done) toast($st('bot_trigger_stop_gone'), 6000);
};
