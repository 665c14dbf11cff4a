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
  inviteCode: string;
  /** After the sheet was closed by what the user did in it, not when it was pulled down. */
  onClose: () => void;
}

const firstHeight = 480;
const nothing = () => {};

/** The sheet in which a user names their inviter. It is drawn among the app's sheets, not here. */
export const ReferralSheetView = ({ ref, inviteCode, onClose }: Props) => {
  const heights = useRef([UiUtils.autoHeight(firstHeight)]);

  useImperativeHandle(ref, () => {
    const dismiss = () => {
      appSheet.dismissAll();
      onClose();
    };
    const changeSnapPoints = (next: number[]) => {
      heights.current = next;
      appSheet.changeSnapPoints(next);
    };
    const action = {
      changeSnapPoints,
      dismiss,
      enableContentPanningGesture: nothing,
      enableHandlePanningGesture: nothing,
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
        heights.current,
      );
    return { show, dismiss };
  });
  return null;
};
