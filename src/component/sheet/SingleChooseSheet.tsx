import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButton, VButtonType } from '../button/VButton';
import { SheetFrame } from './SheetFrame';

interface Props {
  title: string;
  /** What stands under the title. */
  data: ReactNode;
  onClose: () => void;
}

export const CloseSheetButton = ({ onClose }: { onClose: () => void }) => {
  const st = useStr();
  return <VButton type={VButtonType.close} text={st('common_close')} onPress={onClose} block />;
};

/** A choice or a detail, with a button that closes it. */
export const SingleChooseSheet = ({ title, data, onClose }: Props) => {
  const st = useStr();
  return (
    <SheetFrame
      title={title}
      keyboardShouldPersistTaps="handled"
      actions={[{ text: st('common_close'), type: VButtonType.close, onPress: onClose }]}
    >
      {data}
    </SheetFrame>
  );
};
