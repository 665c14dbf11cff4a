import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { UnfreezeCenterView } from './UnfreezeCenterView';

export default function UnfreezeSheet() {
  return (
    <SheetFrame
      title={useStr()('unfreeze_title')}
      onClose={() => appSheet.dismiss()}
      isFixed
      contentContainerStyle={{ paddingHorizontal: 0 }}
    >
      <UnfreezeCenterView />
    </SheetFrame>
  );
}
