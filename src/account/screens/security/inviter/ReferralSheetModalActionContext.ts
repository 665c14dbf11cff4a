import { createContext, useContext } from 'react';

interface ReferralSheetModalAction {
  /** Sets the height of the sheet in pixels, as a list with one value. */
  changeSnapPoints: (heights: number[]) => void;
  /** Closes the sheet after a change, and reloads the inviter. */
  dismiss: () => void;
  /** This function and the next one have no effect, and no page of the sheet calls them. */
  enableContentPanningGesture: (isEnabled: boolean) => void;
  enableHandlePanningGesture: (isEnabled: boolean) => void;
  /** Code of the user's current inviter. Empty if there is none. */
  inviteCode: string;
}

const noop = () => {};

/** Actions of the sheet in which users enter their inviter's code, for its pages. Outside the sheet, they do nothing. */
export const ReferralSheetModalActionContext = createContext<ReferralSheetModalAction>({
  changeSnapPoints: noop,
  dismiss: noop,
  enableContentPanningGesture: noop,
  enableHandlePanningGesture: noop,
  inviteCode: '',
});

export const useReferralSheetModalAction = () => useContext(ReferralSheetModalActionContext);
