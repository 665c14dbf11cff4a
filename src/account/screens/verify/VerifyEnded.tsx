import { goBack } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/view/EmptyComponent';
import { VerifyLayout } from './VerifyLayout';

/** In place of a step that is gone, as after a reload. */
export const VerifyEnded = () => {
  const st = useStr();
  return (
    <VerifyLayout title={st('verify_title')}>
      <EmptyComponent text={st('verify_ended')} buttonText={st('common_back')} onPress={goBack} />
    </VerifyLayout>
  );
};
