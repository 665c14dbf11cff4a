/*
 * Builds the account page from two facts, the user ID and whether the account has loaded. With an
 * ID, it shows the profile, links and security settings, and the button to sign out at the end.
 * Without one, it shows either a placeholder or the card for guests. Support and information about
 * the app don't depend on the account.
 */
import UserPlus from 'lucide-react-native/icons/user-plus';
import Wallet from 'lucide-react-native/icons/wallet';
import { useEffect } from 'react';
import { ReferralSettingItem } from '@/account/screens/security/inviter/ReferralSettingItem';
import { AvatarNickNameView } from '@/account/screens/security/profile/AvatarNickNameView';
import { SecuritySettings } from '@/account/screens/security/SecuritySettings';
import { UIDItem } from '@/account/screens/security/UIDItem';
import { useInitializedAccountInfoUserId } from '@/account/state/accountHooks';
import { navigate } from '@/base/route/navigation';
import { LocalStorage } from '@/base/store/LocalStorage';
import { LocalStorageKey } from '@/base/store/LocalStorageKey';
import { useStr } from '@/base/texts/translate';
import { LoadingView } from '@/component/loading/LoadingView';
import { Page } from '@/component/page/Page';
import { SettingItem } from '@/component/row/SettingItem';
import {
  AboutUsSettingItem,
  AppSettingItem,
  FaqSupportSettingItem,
} from '@/settings/screens/rows/settingRows';
import { GuestCard } from './GuestCard';
import { SignOutButton } from './SignOutButton';

/** The user's profile, security settings and app settings. */
export default function UserCenterPage() {
  const st = useStr();
  const { userId, isInitialized } = useInitializedAccountInfoUserId();
  // The ID alone decides this. `isInitialized` matters only without an ID, where it separates a
  // guest from an account that is still loading.
  const isSignedIn = Boolean(userId);
  // The app offers biometric sign-in only after a visit to this page.
  useEffect(() => {
    // Runs again when the flag changes, so it also covers an account that loads, or a sign-in,
    // while the page is open. For guests, nothing is written.
    if (isSignedIn) LocalStorage.set(LocalStorageKey.KEY_ACCOUNT_PAGE_GUIDE_SHOWED, 'true');
  }, [isSignedIn]);
  // While the account loads without an ID, the loading view takes the place of the guest card, so
  // that a signed-in user isn't offered to sign in.
  return (
    <Page title={st('word_account')}>
      {isSignedIn && (
        <>
          <AvatarNickNameView />
          <UIDItem />
          <SettingItem
            icon={Wallet}
            title={st('assets_title')}
            noDivider
            onPress={() => navigate('AccountPageV2')}
          />
          <SettingItem
            icon={UserPlus}
            title={st('word_invite_friends')}
            noDivider
            onPress={() => navigate('InvitedRebatePage')}
          />
          <ReferralSettingItem />
          <AppSettingItem login />
          <SecuritySettings />
        </>
      )}
      {!isSignedIn && (isInitialized ? <GuestCard /> : <LoadingView style={{ height: 196 }} />)}
      {!isSignedIn && <AppSettingItem login={false} />}
      <FaqSupportSettingItem />
      <AboutUsSettingItem noDivider />
      {isSignedIn && <SignOutButton />}
    </Page>
  );
}
