import { firstValueFrom, map } from 'rxjs';
import { change } from '@/change/change';
import { expectUnchanged, noPrecondition } from '@/change/precondition';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import {
  cancelTriggerOrder,
  sendTriggerCancellation,
  sendTriggerOrder,
  type TriggerRequest,
} from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { queryPendingTriggers } from '@/futures/orders/triggerRequests';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useTicker } from '@/market/ticker/useTicker';
import { reportMissingExits } from './reportMissingExits';
import { exitKindOf } from './TPSLUtils';
import {
  checkTrailingStop,
  toTrailingStopInput,
  type TrailingStopInput,
  trailingStopRequestOf,
} from './trailingStopInput';

export const TrackSuccessMessage = {
  create_success: 'create_track_success',
  edit_success: 'edit_track_success',
  cancel_success: 'cancel_track_success',
  /** Nothing has changed, so nothing was sent. */
  noop: '',
} as const;
export type TrackSuccessMessage = (typeof TrackSuccessMessage)[keyof typeof TrackSuccessMessage];

type TrackEnd = ChangeOutcome<TrackSuccessMessage>;
type Tracked = Pick<FuturesPosition, 'symbol' | 'position_id' | 'position_side'>;

/** Whether the same stop exists: an earlier attempt can have created it and failed to cancel the old one. */
const hasSameStop = async (position: Tracked, wanted: TriggerRequest): Promise<boolean> => {
  const triggers = await firstValueFrom(queryPendingTriggers(position.symbol));
  return triggers.some(
    (other) =>
      other.trigger_position_id === position.position_id &&
      exitKindOf(other) === 'track' &&
      JSON.stringify(trailingStopRequestOf(toTrailingStopInput(other), position)) === JSON.stringify(wanted),
  );
};

/** Sets a trailing stop. The old one is cancelled afterwards, so that the position always has a stop. */
export const sendTrailingStop = (
  position: Tracked,
  form: TrailingStopInput,
  track?: FutureTriggerOrder,
  tell?: (end: TrackEnd) => void,
): Promise<TrackEnd> => {
  /** The new stop exists. A later failure only means that the old one was not cancelled. */
  let isSet = false;
  const tellTrack = (end: TrackEnd) =>
    end.end === 'refused' && !isSet
      ? reportMissingExits([{ mode: 'track', isChange: track !== undefined }], [end], position.position_id)
      : reportOutcome()(end);
  const request = trailingStopRequestOf(form, position);
  const last = track && trailingStopRequestOf(toTrailingStopInput(track), position);
  return change<{ request: typeof request; last?: typeof request }, TrackSuccessMessage>({
    lockKey: `futures/exit/${position.position_id}/track`,
    kind: 'futures.exits',
    choice: { request, last },
    precondition: track
      ? expectUnchanged({
          displayed: true,
          // Trailing stops never change: an edit elsewhere has replaced it.
          load: () =>
            queryPendingTriggers(position.symbol).pipe(
              map((triggers) => triggers.some(({ trigger_id }) => trigger_id === track.trigger_id)),
            ),
        })
      : noPrecondition('adds a trailing stop'),
    steps: async (chosen, tools) => {
      if (JSON.stringify(chosen.request) === JSON.stringify(chosen.last)) return TrackSuccessMessage.noop;
      if (!track || !(await hasSameStop(position, chosen.request)))
        await sendTriggerOrder(chosen.request, tools);
      isSet = true;
      if (!track) return TrackSuccessMessage.create_success;
      await sendTriggerCancellation(track, tools);
      return TrackSuccessMessage.edit_success;
    },
    onOutcome: tell ?? tellTrack,
  });
};

const cancelTrack = async (track: FutureTriggerOrder): Promise<TrackEnd> => {
  const outcome = await cancelTriggerOrder(track);
  return outcome.end === 'accepted' ? { ...outcome, reply: TrackSuccessMessage.cancel_success } : outcome;
};

/** Validates, sets, changes and cancels the trailing stop of a position. */
export const useCreatePositionTrack = (
  position: FuturesPosition,
  track?: FutureTriggerOrder,
  isActive?: boolean,
) => {
  const { base, quote } = useSymbolWithDefault(position.symbol);
  const latestPrice = useTicker({ base, quote, isActive })?.latest;
  return {
    latestPrice,
    check: (form: TrailingStopInput) => checkTrailingStop(form, position, latestPrice),
    send: (form: TrailingStopInput) => sendTrailingStop(position, form, track),
    cancel: track && (() => cancelTrack(track)),
  };
};
