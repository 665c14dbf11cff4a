import { useEffect } from 'react';
import { retry, switchMap, timer } from 'rxjs';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ProblemView } from '@/component/loading/ProblemView';

interface Props {
  onRetry: () => void;
  /** Fetches the page's code, where that is what is missing. */
  fetchCode?: () => Promise<unknown>;
}

/** Milliseconds between two tries to fetch a page. */
const pause = 3000;

/** Stands in for a page that threw or can't be fetched; the rest of the app goes on. */
export const PageProblem = ({ onRetry, fetchCode }: Props) => {
  const st = useStr();
  useEffect(() => {
    if (!fetchCode) return undefined;
    const fetching = timer(pause).pipe(switchMap(fetchCode), retry()).subscribe(onRetry);
    return () => fetching.unsubscribe();
  }, [fetchCode, onRetry]);
  const isOverTabs =
    navigationContainerRef.isReady() && (navigationContainerRef.getRootState()?.index ?? 0) > 0;
  return (
    <ProblemView
      title={st(fetchCode ? 'page_unreachable_title' : 'page_failed_title')}
      text={st(fetchCode ? 'page_unreachable_text' : 'page_failed_text')}
      action={{ title: st('common_try_again'), onPress: onRetry }}
      other={isOverTabs ? { title: st('common_back'), onPress: goBack } : undefined}
    />
  );
};
