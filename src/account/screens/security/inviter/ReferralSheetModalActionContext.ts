import { createContext, useContext } from 'react';

interface ReferralSheetModalAction {
  changeSnapPoints: (heights: number[]) => void;
  /** Closes the sheet after a change, and reloads the inviter. */
  dismiss: () => void;
  enableContentPanningGesture: (isEnabled: boolean) => void;
  enableHandlePanningGesture: (isEnabled: boolean) => void;
  /** Empty if there is no inviter. */
  inviteCode: string;
}

const noop = () => {};

/** Actions of the sheet for its pages. Outside the sheet, they do nothing. */
export const ReferralSheetModalActionContext = createContext<ReferralSheetModalAction>({
  changeSnapPoints: noop,
  dismiss: noop,
  enableContentPanningGesture: noop,
  enableHandlePanningGesture: noop,
  inviteCode: '',
});

export const useReferralSheetModalAction = () => useContext(ReferralSheetModalActionContext);
