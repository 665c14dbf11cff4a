/*
 * Edits either the name or the note of a bot in one text field. The entry in `words` supplies the
 * texts, the length limit and the functions that read and save the value, so the form is the same
 * for both except that a name can't be saved empty.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { botInWork } from '@/bot/change/changeBot';
import { useBusy } from '@/component/change/busy';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ExchangeOrder } from '@/trade_api/orders/ExchangeOrder';
import { noteOf, renameBot, writeNote } from './botWords';
import { nameOfBot } from '../card/botName';

interface Props {
  bot: ExchangeOrder;
  about: 'name' | 'note';
  onDone: () => void;
}

/**
 * `now` reads the current text and `save` writes the new one. Both must concern the same value, as
 * the button is disabled by comparing the input with `now`.
 */
const words = {
  name: { title: 'bot_rename', label: 'bot_rename_name', most: 30, save: renameBot, now: nameOfBot },
  note: { title: 'bot_note', label: 'bot_note_text', most: 200, save: writeNote, now: noteOf },
} as const;

/** What the user calls a bot, or has written down about it. Both can be done to one that has ended, too. */
export default function WriteSheet({ bot, about, onDone }: Props) {
  const st = useStr();
  const { title, label, most, save, now } = words[about];
  const [text, setText] = useState(() => now(bot));
  const isBusy = useBusy(botInWork(bot));
  // Trimmed before it is compared and sent: if the name is "Grid", typing "Grid " is no change. An
  // emptied note is sent as an empty text.
  const wanted = text.trim();
  const send = async () => {
    const { end } = await save(bot, wanted);
    // Otherwise the sheet stays open and keeps what was typed.
    if (end === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st(title)}
      onClose={onDone}
      actions={[
        {
          text: st('bot_write_save'),
          onPress: () => void send(),
          loading: isBusy,
          disabled: wanted === now(bot) || (about === 'name' && !wanted),
        },
      ]}
    >
      <FormField
        label={st(label)}
        value={text}
        onChange={setText}
        maxLength={most}
        onSubmitEditing={() => void send()}
      />
    </SheetFrame>
  );
}
