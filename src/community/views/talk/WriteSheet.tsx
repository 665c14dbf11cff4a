/*
 * Takes a short text in a sheet and hands it, trimmed, to the caller's `send`. The back action and
 * the close button both go through `leave`, which asks first if anything was typed. An accepted
 * send closes the sheet through `onDone`; any other end leaves the text in the field for another
 * try.
 */
import { useRef, useState } from 'react';
import type { Subscription } from 'rxjs';
import { useStr } from '@/base/texts/translate';
import type { ChangeOutcome } from '@/change/reportOutcome';
import { askToLeave, sendingText } from '@/community/views/askToLeave';
import { TextArea } from '@/component/form/TextArea';
import { TextCount } from '@/component/form/TextCount';
import { BackPressSheetContainer } from '@/component/sheet/BackPressSheetContainer';
import { SheetFrame } from '@/component/sheet/SheetFrame';

const longest = 500;

export interface Writing {
  title: string;
  /** What the field is for. */
  label: string;
  /** The sheet closes once the text was accepted, and keeps it otherwise. */
  send: (text: string) => Promise<ChangeOutcome>;
}

/** A field for a few sentences. What was begun is not lost without a word. */
export default function WriteSheet({ title, label, send, onDone }: Writing & { onDone: () => void }) {
  const st = useStr();
  const [text, setText] = useState('');
  const [isSending, setSending] = useState(false);
  // The latest question about leaving, kept so that a second attempt to leave or an accepted send
  // can end it.
  const asked = useRef<Subscription>(undefined);
  // Spaces alone count as nothing: "  " becomes an empty string, so sending is disabled and
  // leaving asks no question.
  const words = text.trim();

  const leave = () => {
    asked.current?.unsubscribe();
    if (words)
      asked.current = askToLeave(isSending ? sendingText() : undefined).subscribe(
        (isLeft) => isLeft && onDone(),
      );
    else onDone();
    return true;
  };
  const sendNow = async () => {
    setSending(true);
    const { end } = await send(words);
    setSending(false);
    if (end !== 'accepted') return;
    // The question can still be open if the user tried to leave during sending. Without this, a
    // later yes would call `onDone` a second time.
    asked.current?.unsubscribe();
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
            disabled: !words,
            loading: isSending,
            onPress: () => void sendNow(),
          },
        ]}
      >
        <TextArea label={label} placeholder={label} value={text} maxLength={longest} onChange={setText} />
        <TextCount text={text} longest={longest} />
      </SheetFrame>
    </BackPressSheetContainer>
  );
}
