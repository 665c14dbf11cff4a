import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { startStrategy } from './openers';

/** Shown if a page is opened by a link, which doesn't contain the product. */
export const NothingChosen = () => {
  const st = useStr();
  return (
    <EmptyComponent
      drawing="search"
      text={st('dual_nothing_chosen')}
      buttonText={st('dual_choose')}
      onPress={() => startStrategy()}
      style={{ paddingTop: 96 }}
    />
  );
};
