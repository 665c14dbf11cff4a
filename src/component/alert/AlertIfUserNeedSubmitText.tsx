import { useState } from 'react';
import { type Observable, of } from 'rxjs';
import type { Translate } from '@/base/texts/translate';
import type { Theme } from '@/base/theme/theme';
import { AlertBaseContainer } from './AlertBaseContainer';
import { CustomInput } from '../form/CustomInput';
import { ask } from './ask';
import { inDialog } from './places';

interface Pair {
  base: string;
  quote: string;
}

interface NoteProps {
  $st: Translate;
  theme: Theme;
  pair?: Pair;
  answer: (note?: string) => () => void;
  leave: () => void;
}

const NoteAlert = ({ $st, theme, pair, answer, leave }: NoteProps) => {
  const [note, setNote] = useState('');
  return (
    <AlertBaseContainer
      theme={theme}
      title={$st('order_note_title')}
      content={$st('order_note_text')}
      onCancel={leave}
      actions={[
        { name: $st('order_note_skip'), callBack: answer() },
        { name: $st('trade_enter'), callBack: answer(note.trim() || undefined) },
      ]}
    >
      <CustomInput
        theme={theme}
        label={
          pair ? $st('order_note_pair', { pair: `${pair.base}/${pair.quote}` }) : $st('order_note_label')
        }
        value={note}
        onTextChanged={setNote}
        maxLength={200}
        style={{ marginTop: 4 }}
      />
    </AlertBaseContainer>
  );
};

/** What is known of the order. Only the pair is shown; experts are asked whatever the order's size. */
type OrderFacts = [
  userId?: string,
  investmentUSD?: number | string,
  getTotalAssetUSD?: () => number | string | undefined,
  isCreation?: boolean,
  hasInvestment?: boolean,
  pair?: Pair,
];

/**
 * Experts, whose followers read along, may say why they open or close an order. Everybody else goes on at once. Who goes
 * away gives no answer: the order waits.
 */
export const AlertIfUserNeedSubmitText = (
  $st: Translate,
  theme: Theme,
  isExpert: boolean,
  ...order: OrderFacts
): Observable<string | undefined> => {
  if (!isExpert) return of(undefined);
  const pair = order[5];
  return ask<string | undefined>(inDialog, (asked) => <NoteAlert {...{ $st, theme, pair }} {...asked} />);
};
