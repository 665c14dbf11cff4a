import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';
import { startStrategy } from './openers';

/** Stands where a page was opened by its address alone: that doesn't tell what was chosen. */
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
