import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ProblemView } from '@/component/view/ProblemView';

/** Stands in for a page that threw; the rest of the app goes on. */
export const PageProblem = ({ onRetry }: { onRetry: () => void }) => {
  const st = useStr();
  const isOverTabs =
    navigationContainerRef.isReady() && (navigationContainerRef.getRootState()?.index ?? 0) > 0;
  return (
    <ProblemView
      title={st('page_failed_title')}
      text={st('page_failed_text')}
      action={{ title: st('common_try_again'), onPress: onRetry }}
      other={isOverTabs ? { title: st('common_back'), onPress: goBack } : undefined}
    />
  );
};
