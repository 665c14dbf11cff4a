import { useEffect } from 'react';
import { retry, switchMap, timer } from 'rxjs';
import { goBack, navigationContainerRef } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { PageProblemMessage } from '@/component/loading/PageProblemMessage';

interface Props {
  onRetry: () => void;
  /** Loads the page's code. Undefined if the code is there, but failed to render: then only the user can retry. */
  fetchCode?: () => Promise<unknown>;
}

/** Milliseconds between attempts to load the page. */
const retryDelay = 3000;

/** Replaces a page that failed to render or to load. */
export const PageProblem = ({ onRetry, fetchCode }: Props) => {
  const st = useStr();
  useEffect(() => {
    if (!fetchCode) return undefined;
    const subscription = timer(retryDelay).pipe(switchMap(fetchCode), retry()).subscribe(onRetry);
    return () => subscription.unsubscribe();
  }, [fetchCode, onRetry]);
  const canGoBack =
    navigationContainerRef.isReady() && (navigationContainerRef.getRootState()?.index ?? 0) > 0;
  return (
    <PageProblemMessage
      title={st(fetchCode ? 'page_unreachable_title' : 'page_failed_title')}
      text={fetchCode && st('page_unreachable_text')}
      action={{ title: st('common_try_again'), onPress: onRetry }}
      other={canGoBack ? { title: st('common_back'), onPress: goBack } : undefined}
    />
  );
};
