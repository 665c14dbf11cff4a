import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '../button/VButton';
import { SheetTitle } from '../sheet/SheetTitle';

// Spare: a piece of the kit that no page shows today.

/** A title with, at its end, the way out. */
export const SingleSheetHeader = ({ title, onClose }: { title: string; onClose?: () => void }) => (
  <SheetTitle title={title} onClose={onClose} />
);

export const CloseSheetButton = ({ onClose }: { onClose: () => void }) => {
  const st = useStr();
  return <VButton type={VButtonType.close} text={st('common_close')} onPress={onClose} block />;
};
