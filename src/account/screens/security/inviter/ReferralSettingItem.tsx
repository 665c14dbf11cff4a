import Gift from 'lucide-react-native/icons/gift';
import { useRef } from 'react';
import { AccountManager } from '@/account/signedIn/AccountManager';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { SettingItem } from '@/component/row/SettingItem';
import { getJsonConfig } from '@/network/report/remoteConfig';
import { type ReferralSheet, ReferralSheetView } from './ReferralSheetView';

interface Props {
  /** Empty if there is no inviter, undefined while loading. */
  inviteCode?: string;
  showIcon: boolean;
  /** Opens the sheet with the inviter. */
  setReferralsCallback: () => void;
}

export const ReferralsItem = ({ inviteCode, showIcon, setReferralsCallback }: Props) => {
  const st = useStr();
  return (
    <SettingItem
      noDivider
      icon={showIcon ? Gift : undefined}
      title={st('inviter_title')}
      value={inviteCode === '' ? st('word_add') : inviteCode}
      onPress={setReferralsCallback}
    />
  );
};

/** Codes of some partners are hidden from the users they invited. */
const isHidden = (inviteCode: string) => {
  const codes = getJsonConfig('hide_info_referrals');
  return inviteCode !== '' && Array.isArray(codes) && codes.includes(inviteCode);
};

/** The inviter of the signed-in user, or a button to add one. */
export const ReferralSettingItem = ({ showIcon = true }: { showIcon?: boolean }) => {
  const { userId, recommender_code } = useAccountInfo();
  /** Empty if there is no inviter, but also while loading. */
  const codeOrEmpty = recommender_code ?? '';
  const sheet = useRef<ReferralSheet>(null);
  return (
    <>
      {userId !== undefined && !isHidden(codeOrEmpty) && (
        <ReferralsItem
          inviteCode={recommender_code}
          showIcon={showIcon}
          // Until the inviter is known, the sheet would ask for one.
          setReferralsCallback={() =>
            recommender_code === undefined ? AccountManager.shared.updateMyInviter() : sheet.current?.show()
          }
        />
      )}
      <ReferralSheetView
        ref={sheet}
        inviteCode={codeOrEmpty}
        // Loads the inviter again, as the user may have added one.
        onClose={() => AccountManager.shared.updateMyInviter()}
      />
    </>
  );
};
