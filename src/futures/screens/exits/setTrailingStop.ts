import { $st } from '@/base/texts/translate';
import { change } from '@/change/change';
import { noPrecondition } from '@/change/precondition';
import { toast } from '@/component/toast/toast';
import { fetchPosition, positionClosedError } from '@/futures/account/livePosition';
import type { TrailingStopInput } from '@/futures/exits/trailingStopInput';
import { type sendTrailingStop, TrackSuccessMessage } from '@/futures/exits/useCreatePositionTrack';
import { getTradeDependencyInstance } from '@/network/dependency/holder';
import { reportOrderOutcome } from '@/order/submit/reportOrderOutcome';

export const trailingStopLockKey = (id: string) => `futures/track/${id}`;

/**
 * Sets the trailing stop of a position: checks that the position still exists, runs `checkPrice`, and sends the stop with `send`.
 * All steps are locked from the first tap on, as a second tap would set a second stop. Returns whether the stop is set.
 */
export const setTrailingStop = async (
  id: string,
  form: TrailingStopInput,
  send: (form: TrailingStopInput) => ReturnType<typeof sendTrailingStop>,
  checkPrice?: () => Promise<void>,
): Promise<boolean> => {
  const outcome = await change({
    lockKey: trailingStopLockKey(id),
    kind: 'futures.exits',
    choice: id,
    precondition: noPrecondition('closes the whole position, however large it is'),
    steps: async () => {
      if (!(await fetchPosition(id))) throw positionClosedError();
      await checkPrice?.();
      // `send` reports its errors itself.
      const sent = await send(form);
      if (sent.status !== 'accepted') return { isSet: false };
      const successText = sent.reply;
      // Empty if there was nothing to change.
      if (successText) toast($st(successText));
      if (successText === TrackSuccessMessage.create_success) {
        const { report } = getTradeDependencyInstance();
        report('futures_position_trailingstop_confirm');
        if (form.toggleActivation) report('futures_position_trailingstop_active');
      }
      return { isSet: true };
    },
    // Shows errors of the checks before `send`.
    onOutcome: reportOrderOutcome(),
  });
  return outcome.status === 'accepted' && outcome.reply.isSet;
};
