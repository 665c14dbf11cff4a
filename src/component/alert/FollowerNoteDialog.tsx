import { useState } from 'react';
import { $st, useStr } from '@/base/texts/translate';
import { CustomInput } from '@/component/form/CustomInput';
import { toast } from '@/component/toast/toast';
import { AlertBaseContainer } from './AlertBaseContainer';

/** Replaces texts of the dialog. By default, they are about a new order; closing a bot has its own. */
export interface NoteDialogTexts {
  text: string;
  /** Text of the button that sends the note. */
  go: string;
}

interface NoteProps {
  words?: NoteDialogTexts;
  /** Returns the handler of a button, which closes the dialog and sends the order with this note. */
  answerWith: (note?: string) => () => void;
  /** Closes the dialog without sending the order. */
  close: () => void;
}

/** Asks an expert for a note to followers. */
export const FollowerNoteDialog = ({ words, answerWith, close }: NoteProps) => {
  const st = useStr();
  const [note, setNote] = useState('');
  return (
    <AlertBaseContainer
      title={st('order_note_title')}
      content={words?.text ?? st('order_note_text')}
      onCancel={() => {
        close();
        // The user could assume that the order was sent, as this question can come after the confirmation.
        toast($st('order_note_left'));
      }}
      actions={[
        // Sends the order without a note.
        { name: st('order_note_skip'), callBack: answerWith() },
        { name: words?.go ?? st('trade_enter'), callBack: answerWith(note.trim() || undefined) },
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
