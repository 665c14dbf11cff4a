/*
 * Asks for an optional note in an alert and delivers the answer as an Observable that emits once
 * and completes. The alert keeps the draft itself and hands out only the final answer, which also
 * closes it. Callers get undefined both when nobody was asked and when no note was given.
 */
import { useState } from 'react';
import { Observable, of } from 'rxjs';
import type { Translate } from '@/app/base/texts/translate';
import type { Theme } from '@/app/base/theme/theme';
import { AlertBaseContainer } from '@/component/alert/AlertBaseContainer';
import { type Overlay, showOverlay } from '@/component/overlay/overlays';
import { CustomInput } from '../input/CustomInput';

interface NoteProps {
  $st: Translate;
  theme: Theme;
  onAnswer: (note?: string) => void;
}

/**
 * Cancelling, skipping and entering only spaces give the same answer, undefined, as an empty text
 * is falsy after trimming.
 */
const NoteAlert = ({ $st, theme, onAnswer }: NoteProps) => {
  const [note, setNote] = useState('');
  return (
    <AlertBaseContainer
      theme={theme}
      title={$st('order_note_title')}
      content={$st('order_note_text')}
      onCancel={() => onAnswer()}
      actions={[
        { name: $st('order_note_skip'), callBack: () => onAnswer() },
        { name: $st('trade_enter'), callBack: () => onAnswer(note.trim() || undefined) },
      ]}
    >
      <CustomInput
        theme={theme}
        label={$st('order_note_label')}
        value={note}
        onTextChanged={setNote}
        maxLength={200}
      />
    </AlertBaseContainer>
  );
};

/** Experts, whose followers read along, may say why they open or close an order. Everybody else goes on at once. */
export const AlertIfUserNeedSubmitText = (
  $st: Translate,
  theme: Theme,
  isExpert: boolean,
): Observable<string | undefined> => {
  if (!isExpert) return of(undefined);
  // The alert opens on subscription, not on the call, and each subscription opens its own.
  return new Observable((subscriber) => {
    const overlay: Overlay = showOverlay(() => (
      <NoteAlert
        $st={$st}
        theme={theme}
        onAnswer={(note) => {
          // Closes the alert first, so that it is gone before subscribers react to the answer.
          overlay.destroy();
          subscriber.next(note);
          subscriber.complete();
        }}
      />
    ));
  });
};
