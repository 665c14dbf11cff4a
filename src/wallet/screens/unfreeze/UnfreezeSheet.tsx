import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { runAndCloseSheets } from '@/component/alert/showQuestion';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { UnfreezeCenterView } from './UnfreezeCenterView';

/**
 * Lists frozen coins to users whose deposits or withdrawals are frozen. If there are none, the freeze has another reason, and the
 * sheet refers to support.
 */
export default function UnfreezeSheet() {
  const st = useStr();
  return (
    <SheetFrame
      title={st('unfreeze_title')}
      onClose={() => appSheet.dismiss()}
      isFixed
      contentContainerStyle={{ paddingHorizontal: 0 }}
    >
      <UnfreezeCenterView
        emptyState={{
          text: st('unfreeze_none_but_frozen'),
          buttonText: st('dw_record_support'),
          onPress: runAndCloseSheets(() => navigate('CustomSupport')),
        }}
      />
    </SheetFrame>
  );
}
