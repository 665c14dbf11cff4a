import { useStr } from '@/base/texts/translate';
import { PageProblemMessage } from '@/component/loading/PageProblemMessage';

/** Replaces the whole app in builds without a required setting. */
export const MissingSettingPage = ({ name }: { name: string }) => {
  const st = useStr();
  return <PageProblemMessage title={st('setting_missing_title')} text={name} />;
};
