import { createContext, useContext } from 'react';

interface ReferralSheetModalAction {
  changeSnapPoints: (heights: number[]) => void;
  /** Closes the sheet once something has changed: whoever shows the inviter asks again. */
  dismiss: () => void;
  enableContentPanningGesture: (isEnabled: boolean) => void;
  enableHandlePanningGesture: (isEnabled: boolean) => void;
  /** Of the user's inviter; empty for nobody. */
  inviteCode: string;
}

const nothing = () => {};

/** What the pages of the inviter's sheet can do with it. Outside a sheet that is nothing. */
export const ReferralSheetModalActionContext = createContext<ReferralSheetModalAction>({
  changeSnapPoints: nothing,
  dismiss: nothing,
  enableContentPanningGesture: nothing,
  enableHandlePanningGesture: nothing,
  inviteCode: '',
});

export const useReferralSheetModalAction = () => useContext(ReferralSheetModalActionContext);
