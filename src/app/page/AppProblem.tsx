import { useStr } from '@/base/texts/translate';
import { PageProblemMessage } from '@/component/loading/PageProblemMessage';

interface Props {
  onRetry: () => void;
  /** A part of the app could not be loaded, which is usually a network error. */
  isLoadError?: boolean;
}

/** Replaces the whole app after an error. Has fallback texts, as loading the texts may have failed. */
export const AppProblem = ({ onRetry, isLoadError = false }: Props) => {
  const st = useStr();
  return (
    <PageProblemMessage
      title={st('app_failed_title', undefined, 'The app ran into a problem')}
      text={
        isLoadError
          ? st('app_failed_text', undefined, 'Please check your connection and try again.')
          : undefined
      }
      action={{ title: st('common_try_again', undefined, 'Try again'), onPress: onRetry }}
    />
  );
};
