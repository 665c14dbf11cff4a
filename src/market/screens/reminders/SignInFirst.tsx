import { useStr } from '@/base/texts/translate';
import { GotoSignPage } from '@/account/state/signNavigation';
import { EmptyComponent } from '@/component/view/EmptyComponent';

/** Reminders belong to an account. */
export const SignInFirst = () => {
  const st = useStr();
  return (
    <EmptyComponent
      drawing="person"
      text={st('reminder_sign_in_first')}
      buttonText={st('reminder_sign_in')}
      onPress={() => GotoSignPage()}
      style={{ paddingTop: 72, paddingHorizontal: 32 }}
    />
  );
};
