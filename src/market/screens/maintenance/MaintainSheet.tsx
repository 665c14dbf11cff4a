import { useStr } from '@/base/texts/translate';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Sheet that explains why a pair can't be traded now. */
export default function MaintainSheet({ text }: { text: string }) {
  const st = useStr();
  return (
    <SheetFrame
      title={st('symbol_maintain_title')}
      actions={[{ text: st('got_it_title'), onPress: () => appSheet.dismissAll() }]}
    >
      {text}
    </SheetFrame>
  );
}
