import { useStr } from '@/base/texts/translate';
import { PageProblemMessage } from '@/component/loading/PageProblemMessage';

/** Replaces the whole app after an error. Has fallback texts, as loading the texts may have failed. */
export const AppProblem = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  return (
    <PageProblemMessage
      title={st('app_failed_title', undefined, 'The app ran into a problem')}
      text={st('app_failed_text', undefined, 'Please check your connection and try again.')}
      action={{ title: st('common_try_again', undefined, 'Try again'), onPress: onRetry }}
    />
  );
};
