import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { answerAndCloseSheets } from '@/component/alert/ask';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { UnfreezeCenterView } from './UnfreezeCenterView';

/** Opened where deposits or withdrawals are frozen, which can have other reasons than coins that are held back. */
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
        none={{
          text: st('unfreeze_none_but_frozen'),
          buttonText: st('dw_record_support'),
          onPress: answerAndCloseSheets(() => navigate('CustomSupport')),
        }}
      />
    </SheetFrame>
  );
}
