import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { LoadingView } from '@/component/view/LoadingView';

interface Props {
  error: unknown;
  onRetry: () => unknown;
  /** Of what is to come. */
  height?: number;
}

/** Stands in the place of an answer: it is on its way, or has failed and can be asked for again. */
export const AnswerToCome = ({ error, onRetry, height = 200 }: Props) => {
  const st = useStr();
  if (!error) return <LoadingView size={32} style={{ height }} />;
  return (
    <EmptyComponent
      text={st('list_load_failed_empty')}
      showImage={false}
      buttonText={st('common_try_again')}
      onPress={() => void onRetry()}
      style={{ minHeight: height, justifyContent: 'center' }}
    />
  );
};
