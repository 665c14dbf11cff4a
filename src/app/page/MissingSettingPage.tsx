import { useStr } from '@/base/texts/translate';
import { ProblemView } from '@/component/loading/ProblemView';

/** All that a build can show that was made without one of its settings. */
export const MissingSettingPage = ({ name }: { name: string }) => {
  const st = useStr();
  return <ProblemView title={st('setting_missing_title')} text={st('setting_missing_text', { name })} />;
};
