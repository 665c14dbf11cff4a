import type { ReactNode } from 'react';
import { botInWork } from '@/bot/change/changeBot';
import { useBusy } from '@/change/busy';
import type { End } from '@/change/tellEnd';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { Spaced } from '@/bot/screens/pieces/Spaced';
import type { BotFormProps } from './openBotSheet';

interface Props extends BotFormProps {
  title: string;
  /** On the button that makes the change. */
  action: string;
  isDisabled?: boolean;
  /** Once the servers have taken it, the sheet goes. */
  onSend: () => Promise<End> | undefined;
  children: ReactNode;
}

/** The frame of a sheet that makes one change of a running bot. */
export const ChangeSheet = ({ order, title, action, isDisabled, onSend, onDone, children }: Props) => {
  const isBusy = useBusy(botInWork(order));
  const send = async () => {
    const sent = await onSend();
    if (sent?.end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={title}
      onClose={onDone}
      actions={[{ text: action, onPress: () => void send(), loading: isBusy, disabled: isDisabled }]}
    >
      <Spaced>{children}</Spaced>
    </SheetFrame>
  );
};
