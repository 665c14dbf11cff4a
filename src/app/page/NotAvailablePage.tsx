import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { ProblemView } from '@/component/view/ProblemView';

/** Stands in for every page that is not built yet. */
export const NotAvailablePage = () => {
  const st = useStr();
  return (
    <ProblemView
      title={st('page_not_available_title')}
      text={st('page_not_available_text')}
      action={{ title: st('common_back'), onPress: goBack }}
    />
  );
};
