/*
 * Chooses between a loading or error view, a plain message and an invitation to sign in, from the
 * state of the bonus request and the login.
 */
import { useIsLogin } from '@/account/state/accountHooks';
import { GotoSignInOrSignUpPage } from '@/account/state/signNavigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { PageLoadingOrError } from '@/component/loading/PageLoadingOrError';

interface Props {
  isLoading: boolean;
  error: unknown;
  refetch: () => void;
}

/** Replaces a form that requires a bonus, while the bonus is loading or if the user has none. */
export const MissingBonusNotice = ({ isLoading, error, refetch }: Props) => {
  const st = useStr();
  const isSignedIn = useIsLogin();
  // Comes first, so that a request that is still running or has failed isn't mistaken for an empty
  // list. Below this line, a signed-in user has no bonus, and a guest gets the sign-in button.
  if (isLoading || error) return <PageLoadingOrError isLoading={isLoading} error={error} onRetry={refetch} />;
  return isSignedIn ? (
    <EmptyComponent text={st('bot_bonus_error_not_exist')} style={{ paddingTop: 96 }} />
  ) : (
    <EmptyComponent
      drawing="person"
      text={st('bonus_grid_guest')}
      buttonText={st('bot_create_sign_in')}
      onPress={() => GotoSignInOrSignUpPage()}
      style={{ paddingTop: 96 }}
    />
  );
};
