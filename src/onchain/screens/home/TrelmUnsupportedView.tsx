import { interceptorSwitchRoot } from '@/base/route/interceptorSwitchRoot';
import { useStr } from '@/base/texts/translate';
import { EmptyComponent } from '@/component/loading/EmptyComponent';

/** Shown instead of the wallet on devices without secure key storage. */
export const TrelmUnsupportedView = () => {
  const st = useStr();
  return (
    <EmptyComponent
      drawing="plug"
      text={st('onchain_unsupported')}
      buttonText={st('onchain_back_to_exchange')}
      // Opens the exchange's home page. The callback is only called for pages other than the two home pages, so never here.
      onPress={() => interceptorSwitchRoot('main', () => {})}
      style={{ paddingTop: 96, paddingHorizontal: 16 }}
    />
  );
};
