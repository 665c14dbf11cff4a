import { useStr } from '@/base/texts/translate';
import { SheetFrame } from '@/component/sheet/SheetFrame';

/** Takes the place of a sheet whose position was closed while it was open. */
export const GoneSheet = ({ onDone }: { onDone: () => void }) => {
  const st = useStr();
  return (
    <SheetFrame title={st('position_gone_title')} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
      {st('position_gone_text')}
    </SheetFrame>
  );
};
