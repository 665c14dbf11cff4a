import { useAccountInfoInitialized } from '@/account/state/accountHooks';
import { GotoSignPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { FullScreenLoading } from '@/component/loading/LoadingView';

/** Reminders belong to an account. */
export const SignInFirst = () => {
  const st = useStr();
  // Whoever comes by a push is known a moment later.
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
