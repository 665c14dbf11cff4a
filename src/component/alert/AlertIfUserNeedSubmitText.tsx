import { useState } from 'react';
import { type Observable, of } from 'rxjs';
import { $st } from '@/base/texts/translate';
import { AlertBaseContainer } from './AlertBaseContainer';
import { CustomInput } from '../form/CustomInput';
import { ask } from './ask';
import { inDialog } from './places';

interface NoteProps {
  answer: (note?: string) => () => void;
  leave: () => void;
}

const NoteAlert = ({ answer, leave }: NoteProps) => {
  const [note, setNote] = useState('');
  return (
    <AlertBaseContainer
      title={$st('order_note_title')}
      content={$st('order_note_text')}
      onCancel={leave}
      actions={[
        { name: $st('order_note_skip'), callBack: answer() },
        { name: $st('trade_enter'), callBack: answer(note.trim() || undefined) },
      ]}
    >
      <CustomInput
        label={$st('word_note')}
        value={note}
        onTextChanged={setNote}
        maxLength={200}
        style={{ marginTop: 4 }}
      />
    </AlertBaseContainer>
  );
};

/**
 * Experts, whose followers read along, may say why they open or close an order. Everybody else goes on at once. Who goes
 * away gives no answer: the order waits.
 */
export const AlertIfUserNeedSubmitText = (isExpert: boolean): Observable<string | undefined> =>
  isExpert ? ask<string | undefined>(inDialog, (asked) => <NoteAlert {...asked} />) : of(undefined);
