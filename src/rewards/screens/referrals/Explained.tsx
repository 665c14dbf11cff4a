import { useStr } from '@/base/texts/translate';
import { useTheme } from '@/base/theme/styles';
import { SingleAlert } from '@/component/alert/Alert';
import { DottedUnderlineText } from '@/component/text/DottedUnderlineText';

/** The name of a figure: a tap says what is counted. */
export const Explained = ({ title, tip }: { title: string; tip: string }) => {
  const st = useStr();
  const theme = useTheme();
  const explain = () =>
    void SingleAlert({ theme, title, content: tip, enterText: st('got_it_title') }).subscribe();
  return <DottedUnderlineText value={title} onPress={explain} />;
};
