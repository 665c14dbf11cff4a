/*
 * Tells the user that an address leads nowhere and offers one button, which goes to the main page
 * instead of back.
 */
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { PageProblemMessage } from '@/component/loading/PageProblemMessage';

/** Shown for addresses without a page. */
export const NotFoundPage = () => {
  const st = useStr();
  return (
    <PageProblemMessage
      title={st('page_not_found_title')}
      action={{ title: st('page_back_home'), onPress: () => navigate('main') }}
    />
  );
};
