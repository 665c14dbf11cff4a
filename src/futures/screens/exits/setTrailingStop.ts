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
 * All steps are locked from the first tap on, as a second tap would set a second stop.
 *
 * `send` is a change of its own, which reports its outcome to the user. The returned outcome is that of all steps: `accepted` means
 * that `send` was called, and its `reply` is the status with which `send` ended.
 */
export const setTrailingStop = (
  id: string,
  form: TrailingStopInput,
  send: (form: TrailingStopInput) => ReturnType<typeof sendTrailingStop>,
  checkPrice?: () => Promise<void>,
) =>
  change({
    lockKey: trailingStopLockKey(id),
    kind: 'futures.exits',
    choice: id,
    precondition: noPrecondition('closes the whole position, however large it is'),
    steps: async () => {
      if (!(await fetchPosition(id))) throw positionClosedError();
      await checkPrice?.();
      const sent = await send(form);
      // The reply is the text id of the result, empty if there was nothing to change.
      if (sent.status === 'accepted' && sent.reply) toast($st(sent.reply));
      if (sent.status === 'accepted' && sent.reply === TrackSuccessMessage.create_success) {
        const { report } = getTradeDependencyInstance();
        report('futures_position_trailingstop_confirm');
        if (form.toggleActivation) report('futures_position_trailingstop_active');
      }
      return sent.status;
    },
    // `send` has reported its own outcome, so this only shows errors of the checks before it.
    onOutcome: reportOrderOutcome(),
  });
