import { firstValueFrom, map } from 'rxjs';
import { reliesOn, reliesOnNothing } from '@/change/basis';
import { change } from '@/change/change';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import {
  cancelTriggerOrder,
  sendCancel,
  sendTrigger,
  type TriggerRequest,
} from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { waitingTriggers } from '@/futures/orders/triggerRequests';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useTicker } from '@/market/ticker/useTicker';
import { reportMissingExits } from './reportMissingExits';
import { guardKindOf } from './TPSLUtils';
import { checkTrack, toTrackForm, type TrackForm, trackRequestOf } from './trackForm';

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
  const triggers = await firstValueFrom(waitingTriggers(position.symbol));
  return triggers.some(
    (other) =>
      other.trigger_position_id === position.position_id &&
      guardKindOf(other) === 'track' &&
      JSON.stringify(trackRequestOf(toTrackForm(other), position)) === JSON.stringify(wanted),
  );
};

/** Sets a trailing stop. The old one is cancelled afterwards, so that the position always has a stop. */
export const sendTrack = (
  position: Tracked,
  form: TrackForm,
  track?: FutureTriggerOrder,
  tell?: (end: TrackEnd) => void,
): Promise<TrackEnd> => {
  /** The new stop exists. A later failure only means that the old one was not cancelled. */
  let isSet = false;
  const tellTrack = (end: TrackEnd) =>
    end.end === 'refused' && !isSet
      ? reportMissingExits([{ mode: 'track', isChange: track !== undefined }], [end], position.position_id)
      : reportOutcome()(end);
  const request = trackRequestOf(form, position);
  const last = track && trackRequestOf(toTrackForm(track), position);
  return change<{ request: typeof request; last?: typeof request }, TrackSuccessMessage>({
    lockKey: `futures/exit/${position.position_id}/track`,
    what: 'futures.exits',
    choice: { request, last },
    basis: track
      ? reliesOn({
          seen: true,
          // Trailing stops never change: an edit elsewhere has replaced it.
          load: () =>
            waitingTriggers(position.symbol).pipe(
              map((triggers) => triggers.some(({ trigger_id }) => trigger_id === track.trigger_id)),
            ),
        })
      : reliesOnNothing('adds a trailing stop'),
    steps: async (chosen, tools) => {
      if (JSON.stringify(chosen.request) === JSON.stringify(chosen.last)) return TrackSuccessMessage.noop;
      if (!track || !(await hasSameStop(position, chosen.request))) await sendTrigger(chosen.request, tools);
      isSet = true;
      if (!track) return TrackSuccessMessage.create_success;
      await sendCancel(track, tools);
      return TrackSuccessMessage.edit_success;
    },
    tell: tell ?? tellTrack,
  });
};

const cancelTrack = async (track: FutureTriggerOrder): Promise<TrackEnd> => {
  const end = await cancelTriggerOrder(track);
  return end.end === 'accepted' ? { ...end, reply: TrackSuccessMessage.cancel_success } : end;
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
    check: (form: TrackForm) => checkTrack(form, position, latestPrice),
    send: (form: TrackForm) => sendTrack(position, form, track),
    cancel: track && (() => cancelTrack(track)),
  };
};
