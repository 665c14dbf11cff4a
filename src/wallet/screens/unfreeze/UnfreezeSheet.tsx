import { useStr } from '@/base/texts/translate';
import { useAppSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { UnfreezeCenterView } from './UnfreezeCenterView';

export default function UnfreezeSheet() {
  const sheet = useAppSheet();
  return (
    <SheetFrame
      title={useStr()('unfreeze_title')}
      onClose={() => sheet.dismiss()}
      isFixed
      contentContainerStyle={{ paddingHorizontal: 0 }}
    >
      <UnfreezeCenterView />
    </SheetFrame>
  );
}
