import { useRef } from 'react';
import { getJsonConfig } from '@/network/report/remoteConfig';
import { AccountManager } from '../../../manager/AccountManager';
import { useAccountInfo } from '../../../state/accountHooks';
import { type ReferralSheet, ReferralSheetView } from './ReferralSheetView';
import { ReferralsItem } from './ReferralsItem';

/** Some partners' codes are not shown to those whom they have invited. */
const isHidden = (inviteCode: string) => {
  const codes = getJsonConfig('hide_info_referrals');
  return inviteCode !== '' && Array.isArray(codes) && codes.includes(inviteCode);
};

/** Who has invited the signed-in user, and the way to name somebody. */
export const ReferralSettingItem = ({ showIcon = true }: { showIcon?: boolean }) => {
  const { userId, recommender_code: inviteCode = '' } = useAccountInfo();
  const sheet = useRef<ReferralSheet>(null);
  return (
    <>
      {userId !== undefined && !isHidden(inviteCode) && (
        <ReferralsItem
          inviteCode={inviteCode}
          showIcon={showIcon}
          setReferralsCallback={() => sheet.current?.show()}
        />
      )}
      <ReferralSheetView
        ref={sheet}
        inviteCode={inviteCode}
        onClose={() => AccountManager.shared.updateMyInviter()}
      />
    </>
  );
};
