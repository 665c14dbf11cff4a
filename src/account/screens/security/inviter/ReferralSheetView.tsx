import { type Ref, useImperativeHandle, useRef } from 'react';
import { UiUtils } from '@/component/layout/UiUtils';
import { appSheet, openSheet } from '@/component/sheet/appSheet';
import { lazySheet } from '@/component/sheet/lazySheet';
import { ReferralSheetModalActionContext } from './ReferralSheetModalActionContext';
import { ReferralsSheetRouterName } from './ReferralsSheetRouterName';

export interface ReferralSheet {
  show: () => void;
  dismiss: () => void;
}

interface Props {
  ref?: Ref<ReferralSheet>;
  /** Code of the user's inviter. Empty if there is none. */
  inviteCode: string;
  /** Called when an action of the user closes the sheet, not when it is dragged down. */
  onClose: () => void;
}

const initialHeight = 480;
const noop = () => {};

/** The sheet to view or add an inviter. Renders nothing here, as the app's sheet host shows it. */
export const ReferralSheetView = ({ ref, inviteCode, onClose }: Props) => {
  /** Height of the sheet, as a list with one value. Set by its pages, and kept for the next time it opens. */
  const heights = useRef([UiUtils.autoHeight(initialHeight)]);

  useImperativeHandle(ref, () => {
    const dismiss = () => {
      appSheet.dismissAll();
      onClose();
    };
    const changeSnapPoints = (newHeights: number[]) => {
      heights.current = newHeights;
      appSheet.changeSnapPoints(newHeights);
    };
    const action = {
      changeSnapPoints,
      dismiss,
      // The context requires these functions, but no page of the sheet calls them.
      enableContentPanningGesture: noop,
      enableHandlePanningGesture: noop,
      inviteCode,
    };
    const { editReferrals, reconfirmReferrals } = ReferralsSheetRouterName;
    const show = () =>
      openSheet(
        <ReferralSheetModalActionContext value={action}>
          {lazySheet(() => import('./ReferralSheetBottomView'), {
            initialRouteName: inviteCode ? reconfirmReferrals : editReferrals,
          })}
        </ReferralSheetModalActionContext>,
        { scrollingHeight: heights.current[0] },
      );
    return { show, dismiss };
  });
  return null;
};
