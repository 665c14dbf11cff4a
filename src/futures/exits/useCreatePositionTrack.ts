import { firstValueFrom, map } from 'rxjs';
import { change } from '@/change/change';
import { expectUnchanged } from '@/change/precondition';
import { createFollowUp } from '@/change/recovery/followUps';
import { dropFollowUps } from '@/change/recovery/runFollowUp';
import { type ChangeOutcome, reportOutcome } from '@/change/reportOutcome';
import type { FuturesPosition } from '@/futures/account/customAsset';
import {
  cancelTriggerOrder,
  sendTriggerCancellation,
  sendTriggerOrder,
  type TriggerRequest,
} from '@/futures/orders/triggerChanges';
import type { FutureTriggerOrder } from '@/futures/orders/triggerOrder';
import { useSymbolWithDefault } from '@/market/catalogue/useSymbolWithDefault';
import { useTicker } from '@/market/ticker/useTicker';
import { queryExitsOf } from './exitOrders';
import { replacedExitFollowUp, reportUnsetExits } from './replacedExit';
import { exitKindOf } from './TPSLUtils';
import {
  checkTrailingStop,
  toTrailingStopInput,
  type TrailingStopInput,
  trailingStopRequestOf,
} from './trailingStopInput';

// A trailing stop closes a position when the price has turned by a chosen distance from its best value. In names, it is a "track".

/** Text ids of the outcomes. */
export const TrackSuccessMessage = {
  create_success: 'create_track_success',
  edit_success: 'edit_track_success',
  cancel_success: 'cancel_track_success',
  /** Nothing has changed, so nothing was sent. */
  noop: '',
} as const;
export type TrackSuccessMessage = (typeof TrackSuccessMessage)[keyof typeof TrackSuccessMessage];

type TrackOutcome = ChangeOutcome<TrackSuccessMessage>;
type PositionToTrack = Pick<FuturesPosition, 'symbol' | 'position_id' | 'position_side'>;

const trailingStopsOf = ({ symbol, position_id: positionId, position_side: positionSide }: PositionToTrack) =>
  queryExitsOf({ symbol, positionId, positionSide }).pipe(
    map((exits) => exits.filter((exit) => exitKindOf(exit) === 'trailingStop')),
  );

/** Whether the same stop exists: an earlier attempt can have created it and failed to cancel the old one. */
const hasSameStop = async (position: PositionToTrack, request: TriggerRequest): Promise<boolean> =>
  (await firstValueFrom(trailingStopsOf(position))).some(
    (trigger) =>
      JSON.stringify(trailingStopRequestOf(toTrailingStopInput(trigger), position)) ===
      JSON.stringify(request),
  );

/**
 * Sets a trailing stop. `currentStop`: the current one. It can't be edited, so it is replaced: the new one is created first, and
 * then the old one is cancelled, so that the position always has a stop. `onOutcome` replaces the default messages.
 */
export const sendTrailingStop = async (
  position: PositionToTrack,
  form: TrailingStopInput,
  currentStop?: FutureTriggerOrder,
  onOutcome?: (trackOutcome: TrackOutcome) => void,
): Promise<TrackOutcome> => {
  /** The new stop exists. A later failure only means that the old one was not cancelled. */
  let isSet = false;
  const reportTrackOutcome = (outcome: TrackOutcome) =>
    outcome.status === 'rejected' && !isSet
      ? void reportUnsetExits([{ mode: 'trailingStop', old: currentStop }], [outcome], position.position_id)
      : reportOutcome()(outcome);
  const request = trailingStopRequestOf(form, position);
  /** The request that would create the current stop again. If `request` is the same, the user has changed nothing. */
  const currentRequest = currentStop && trailingStopRequestOf(toTrailingStopInput(currentStop), position);
  /**
   * Normally, the last step below cancels the old stop. This follow-up does so later if that step isn't reached, as the response
   * for the new stop is lost or the app is closed.
   */
  const cancelOldStop =
    currentStop &&
    createFollowUp(replacedExitFollowUp, {
      request,
      old: { trigger_id: currentStop.trigger_id, symbol: position.symbol },
    });
  const outcome = await change<{ request: typeof request; last?: typeof request }, TrackSuccessMessage>({
    lockKey: `futures/exit/${position.position_id}/track`,
    kind: 'futures.exits',
    choice: { request, last: currentRequest },
    precondition: expectUnchanged({
      displayed: true,
      load: () =>
        trailingStopsOf(position).pipe(
          map((stops) => {
            // The stop that the form displayed must still exist.
            if (currentStop) return stops.some(({ trigger_id }) => trigger_id === currentStop.trigger_id);
            // Another device may have set one since. Of two stops, the closer one would close the position.
            return stops.length === 0;
          }),
        ),
    }),
    steps: async (choice, tools) => {
      if (JSON.stringify(choice.request) === JSON.stringify(choice.last)) return TrackSuccessMessage.noop;
      // For a new stop, the precondition has already excluded others.
      if (!currentStop || !(await hasSameStop(position, choice.request)))
        await sendTriggerOrder(choice.request, tools, { followUp: cancelOldStop });
      isSet = true;
      if (!currentStop) return TrackSuccessMessage.create_success;
      await sendTriggerCancellation(currentStop, tools);
      return TrackSuccessMessage.edit_success;
    },
    onOutcome: onOutcome ?? reportTrackOutcome,
  });
  // After an unknown outcome, the follow-up cancels the old stop once the new one is found.
  if (cancelOldStop && outcome.status !== 'unknown') await dropFollowUps(cancelOldStop);
  return outcome;
};

const cancelStop = async (currentStop: FutureTriggerOrder): Promise<TrackOutcome> => {
  const outcome = await cancelTriggerOrder(currentStop);
  return outcome.status === 'accepted' ? { ...outcome, reply: TrackSuccessMessage.cancel_success } : outcome;
};

/** Validates, sets, changes and cancels the trailing stop of a position. */
export const useCreatePositionTrack = (
  position: FuturesPosition,
  currentStop?: FutureTriggerOrder,
  isActive?: boolean,
) => {
  const { base, quote } = useSymbolWithDefault(position.symbol);
  const latestPrice = useTicker({ base, quote, isActive })?.latest;
  return {
    latestPrice,
    check: (form: TrailingStopInput) => checkTrailingStop(form, position, latestPrice),
    send: (form: TrailingStopInput) => sendTrailingStop(position, form, currentStop),
    cancel: currentStop && (() => cancelStop(currentStop)),
  };
};
