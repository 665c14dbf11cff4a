import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { FullScreenLoading } from '@/component/view/LoadingView';

/** Until the identity levels are known. */
export const KycWaiting = ({ isLate, askAgain }: { isLate: boolean; askAgain: () => void }) => {
  const st = useStr();
  if (!isLate) return <FullScreenLoading />;
  return (
    <EmptyComponent
      text={st('kyc_level_not_loaded')}
      buttonText={st('common_try_again')}
      onPress={askAgain}
      style={{ paddingTop: 72 }}
    />
  );
};
