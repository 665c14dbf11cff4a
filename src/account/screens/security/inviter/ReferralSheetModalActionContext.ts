import { createContext, useContext } from 'react';

interface ReferralSheetModalAction {
  /** Code of the user's current inviter. Empty if there is none. */
  inviteCode: string;
  /** Closes the sheet, and reloads the inviter. */
  dismiss: () => void;

  // Spare: part of this area's interface, but no page uses these functions at present.

  /** Sets the height of the sheet in pixels, as a list with one value. */
  changeSnapPoints: (heights: number[]) => void;
  /** Has no effect: the user can always drag the sheet by its content. */
  enableContentPanningGesture: (isEnabled: boolean) => void;
  /** Has no effect: the user can always drag the sheet by its handle. */
  enableHandlePanningGesture: (isEnabled: boolean) => void;
}

const noop = () => {};

/** For the pages of the sheet in which users enter their inviter's code. Outside the sheet, the functions do nothing. */
export const ReferralSheetModalActionContext = createContext<ReferralSheetModalAction>({
  inviteCode: '',
  dismiss: noop,
  changeSnapPoints: noop,
  enableContentPanningGesture: noop,
  enableHandlePanningGesture: noop,
});

export const useReferralSheetModalAction = () => useContext(ReferralSheetModalActionContext);
