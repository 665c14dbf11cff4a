import { type ReactNode, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { AlreadySo } from '@/bot/change/alreadySo';
import { botLockKey } from '@/bot/change/changeBot';
import { Spaced } from '@/bot/screens/components/Spaced';
import { useBusy } from '@/change/busy';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { BotFormProps } from './openBotSheet';

interface Props extends BotFormProps {
  title: string;
  /** On the button that makes the change. */
  action: string;
  isDisabled?: boolean;
  /** How things stand, once nothing is left to do: somebody has done it elsewhere, or it has come about by itself. */
  isOver?: string | false;
  /** Once the servers have taken it, the sheet goes. */
  onSend: () => Promise<ChangeOutcome> | undefined;
  children: ReactNode;
}

/** The frame of a sheet that makes one change of a running bot. */
export const ChangeSheet = ({
  order,
  title,
  action,
  isDisabled,
  isOver = false,
  onSend,
  onDone,
  children,
}: Props) => {
  const st = useStr();
  const isBusy = useBusy(botLockKey(order));
  /** What comes about then is this sheet's own work. */
  const [isSending, setSending] = useState(false);
  const send = async () => {
    setSending(true);
    const sent = await onSend();
    if (sent?.end === 'accepted' || (sent?.end === 'refused' && sent.error instanceof AlreadySo)) onDone();
    else setSending(false);
  };
  if (isOver !== false && !isSending)
    return (
      <SheetFrame title={title} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
        {isOver}
      </SheetFrame>
    );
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
