import { useState } from 'react';
import { $st, useStr } from '@/base/texts/translate';
import { CustomInput } from '@/component/form/CustomInput';
import { toast } from '@/component/toast/toast';
import { AlertBaseContainer } from './AlertBaseContainer';

/** What its user does with the answer. Without it, that sends an order. */
export interface NoteWords {
  text: string;
  /** What the button with the note says. */
  go: string;
}

interface NoteProps {
  words?: NoteWords;
  answer: (note?: string) => () => void;
  leave: () => void;
}

/** Asks for a few words to those who read along. */
export const NoteAlert = ({ words, answer, leave }: NoteProps) => {
  const st = useStr();
  const [note, setNote] = useState('');
  return (
    <AlertBaseContainer
      title={st('order_note_title')}
      content={words?.text ?? st('order_note_text')}
      onCancel={() => {
        leave();
        // It stands between a yes and its order: who touches the page behind it may take that for a way on.
        toast($st('order_note_left'));
      }}
      actions={[
        { name: st('order_note_skip'), callBack: answer() },
        { name: words?.go ?? st('trade_enter'), callBack: answer(note.trim() || undefined) },
      ]}
    >
      <CustomInput
        label={st('word_note')}
        value={note}
        onTextChanged={setNote}
        maxLength={200}
        style={{ marginTop: 4 }}
      />
    </AlertBaseContainer>
  );
};
