import { useRef, useState } from 'react';
import type { Subscription } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { confirmLeave, sendingWarning } from '@/community/views/confirmLeave';
import { TextArea } from '@/component/form/TextArea';
import { TextCount } from '@/component/form/TextCount';
import { BackPressSheetContainer } from '@/component/sheet/BackPressSheetContainer';
import { SheetFrame } from '@/component/sheet/SheetFrame';

const maxTextLength = 500;

export interface WriteSheetOptions {
  title: string;
  /** Label of the text field. */
  label: string;
  /** The sheet closes only if the text was accepted. */
  send: (text: string) => Promise<ChangeOutcome>;
}

/** Sheet for a short text. Asks before an unsent text is discarded. */
export default function WriteSheet({
  title,
  label,
  send,
  onDone,
}: WriteSheetOptions & { onDone: () => void }) {
  const st = useStr();
  const [text, setText] = useState('');
  const [isSending, setSending] = useState(false);
  /** The open question whether to leave. Unsubscribing closes it. */
  const dialog = useRef<Subscription>(undefined);
  const trimmedText = text.trim();

  /** Returns true, as it handles the back button in any case. */
  const leave = () => {
    dialog.current?.unsubscribe();
    if (trimmedText)
      dialog.current = confirmLeave(isSending ? sendingWarning() : undefined).subscribe(
        (isConfirmed) => isConfirmed && onDone(),
      );
    else onDone();
    return true;
  };
  const sendNow = async () => {
    setSending(true);
    const { status } = await send(trimmedText);
    setSending(false);
    if (status !== 'accepted') return;
    dialog.current?.unsubscribe();
    onDone();
  };
  return (
    <BackPressSheetContainer onBack={leave}>
      <SheetFrame
        title={title}
        onClose={leave}
        actions={[
          {
            text: st('community_send'),
            disabled: !trimmedText,
            loading: isSending,
            onPress: () => void sendNow(),
          },
        ]}
      >
        <TextArea
          label={label}
          placeholder={label}
          value={text}
          maxLength={maxTextLength}
          onChange={setText}
        />
        <TextCount text={text} maxLength={maxTextLength} />
      </SheetFrame>
    </BackPressSheetContainer>
  );
}
