import type { ReactNode } from 'react';
import { useStr } from '@/base/texts/translate';
import { VButtonType } from '@/component/button/VButton';
import { SheetFrame } from './SheetFrame';

interface Props {
  title: string;
  /** Shown below the title. */
  data: ReactNode;
  onClose: () => void;
}

/** A sheet with a close button and any content. Despite its name, it doesn't handle a choice. */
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
