import { type ReactNode, useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { AlreadyDoneError } from '@/bot/change/alreadyDone';
import { botLockKey } from '@/bot/change/changeBot';
import { VerticalStack } from '@/bot/screens/components/VerticalStack';
import { useBusy } from '@/change/busy';
import { type ChangeOutcome, mayHaveSucceeded } from '@/change/reportOutcome';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { BotFormProps } from './openBotSheet';

interface Props extends Pick<BotFormProps, 'order' | 'onDone'> {
  title: string;
  /** Button label. */
  action: string;
  isDisabled?: boolean;
  /** Replaces the form if the bot already has this change, such as from another device. `false`: it doesn't have it. */
  alreadyDoneText?: string | false;
  /**
   * The sheet closes when the change may have succeeded, or turns out to be done already. Returns undefined if nothing is sent,
   * such as for an incomplete form.
   */
  onSend: () => Promise<ChangeOutcome> | undefined;
  children: ReactNode;
}

/** Layout of a sheet for a single change of a running bot. */
export const ChangeSheet = ({
  order,
  title,
  action,
  isDisabled,
  alreadyDoneText = false,
  onSend,
  onDone,
  children,
}: Props) => {
  const st = useStr();
  const isBusy = useBusy(botLockKey(order));
  // While the form sends its change, the bot's record can already contain it. The form stays until the response arrives.
  const [isSending, setSending] = useState(false);
  const send = async () => {
    setSending(true);
    const outcome = await onSend();
    const isAlreadyDone = outcome?.status === 'rejected' && outcome.error instanceof AlreadyDoneError;
    if (isAlreadyDone || (outcome && mayHaveSucceeded(outcome))) onDone();
    else setSending(false);
  };
  if (alreadyDoneText !== false && !isSending)
    return (
      <SheetFrame title={title} actions={[{ text: st('got_it_title'), onPress: onDone }]}>
        {alreadyDoneText}
      </SheetFrame>
    );
  return (
    <SheetFrame
      title={title}
      onClose={onDone}
      actions={[{ text: action, onPress: () => void send(), loading: isBusy, disabled: isDisabled }]}
    >
      <VerticalStack>{children}</VerticalStack>
    </SheetFrame>
  );
};
