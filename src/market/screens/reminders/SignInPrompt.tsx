import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { GotoSignPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FullScreenLoading } from '@/component/loading/LoadingView';

/** Asks guests to sign in, as price alerts belong to an account. */
export const SignInPrompt = () => {
  const st = useStr();
  // After opening the app from a notification, the account is still being loaded.
  if (!useAccountInfoInitialized()) return <FullScreenLoading />;
  return (
    <EmptyComponent
      drawing="person"
      text={st('reminder_sign_in_first')}
      buttonText={st('word_sign_in')}
      onPress={() => GotoSignPage()}
      style={{ paddingTop: 72, paddingHorizontal: 32 }}
    />
  );
};
