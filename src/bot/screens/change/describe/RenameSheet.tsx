/*
 * Edits a bot's name and sends the trimmed text. The button and the enter key share `send`, which
 * closes the sheet only after an accepted change; with another outcome it stays open and keeps the
 * typed text.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { renameBot } from '@/bot/change/describe/nameAndNote';
import type { ExchangeOrder } from '@/bot/read/ExchangeOrder';
import { botNameOf } from '@/bot/views/botName';
import { useBusy } from '@/change/busy';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';

interface Props {
  bot: ExchangeOrder;
  onDone: () => void;
}

/** Renames a running or closed bot. */
export default function RenameSheet({ bot, onDone }: Props) {
  const st = useStr();
  const currentName = botNameOf(bot);
  const [text, setText] = useState(currentName);
  // The lock belongs to the bot rather than to this sheet, so another change that holds it also
  // blocks the renaming.
  const isBusy = useBusy(botLockKey(bot));
  const newName = text.trim();
  // For a bot called 'Holiday', the text ' Holiday ' is no change, and a text of spaces is trimmed
  // to '', which can't be saved.
  const isChanged = newName !== currentName && newName !== '';
  const send = async () => {
    // The enter key also calls this.
    if (!isChanged || isBusy) return;
    const { status } = await renameBot(bot, newName);
    if (status === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st('bot_rename')}
      onClose={onDone}
      actions={[
        {
          text: st('word_save'),
          onPress: () => void send(),
          loading: isBusy,
          disabled: !isChanged,
        },
      ]}
    >
      <FormField
        label={st('word_name')}
        value={text}
        onChange={setText}
        maxLength={30}
        onSubmitEditing={() => void send()}
      />
    </SheetFrame>
  );
}
