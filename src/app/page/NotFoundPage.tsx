import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ProblemView } from '@/component/loading/ProblemView';

/** Shown for addresses without a page. */
export const NotFoundPage = () => {
  const st = useStr();
  return (
    <ProblemView
      title={st('page_not_found_title')}
      text={st('page_not_found_text')}
      action={{ title: st('page_back_home'), onPress: () => navigate('main') }}
    />
  );
};
