import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { AccountFormPage } from '@/account/views/AccountFormPage';
import { createGoBack } from '@/base/route/navigation';
import { useParams } from '@/base/route/useParams';
import { useStr } from '@/base/texts/translate';
import { botLockKey } from '@/bot/change/changeBot';
import { noteOf, writeNote } from '@/bot/change/describe/nameAndNote';
import { botOrders } from '@/bot/live/botOrders';
import { useBusy, useFormKey } from '@/change/busy';
import { VButton, VButtonType } from '@/component/button/VButton';
import { TextArea } from '@/component/form/TextArea';
import { useEffectOnce } from '@/component/hooks/timing';

/** `newerNote`: replaces the note with which the page opened, as another device has changed it since. */
const NoteForm = ({ newerNote }: { newerNote?: string }) => {
  const {
    orderId = '',
    orderType,
    note: initialNote = '',
    modifyNote,
    onSuccess,
  } = useParams('BotOrderNote') ?? {};
  const st = useStr();
  /** The saved note, with which the text is compared. */
  const [note] = useState(newerNote ?? initialNote);
  const [text, setText] = useState(note);
  const field = useRef<TextInput>(null);
  useEffectOnce(() => field.current?.focus());
  const navigation = useNavigation();
  const leavePage = useEffectEvent(() => navigation.canGoBack() && navigation.goBack());
  // Signing out clears the parameters: the next user has no bot to write about here.
  useEffect(() => {
    if (!orderType) leavePage();
  }, [orderType]);
  const isBusy = useBusy(botLockKey({ id: orderId }));
  const newNote = text.trim();
  const save = async () => {
    if (!orderType) return;
    const leave = createGoBack();
    // `modifyNote` replaces the request for orders that another service manages.
    const { status } = await writeNote({ id: orderId, orderType }, note, newNote, modifyNote);
    if (status !== 'accepted') return;
    onSuccess?.({ orderId, contentValue: newNote });
    leave();
  };
  return (
    <AccountFormPage
      title={st('word_note')}
      footer={
        <VButton
          type={VButtonType.primary}
          text={st('word_save')}
          loading={isBusy}
          disabled={newNote === note}
          onPress={() => void save()}
        />
      }
    >
      <TextArea
        ref={field}
        label={st('bot_note_text')}
        placeholder={st('bot_note_hint')}
        maxLength={200}
        value={text}
        onChange={setText}
      />
    </AccountFormPage>
  );
};

/** Edits the user's note about a bot or another automated order. */
export default function BotOrderNote() {
  const { orderId = '' } = useParams('BotOrderNote') ?? {};
  // If another device has changed the note since the form opened, "Save" is rejected, as it would overwrite a note that the user
  // hasn't read. `formKey` then changes, so that the form starts again with the newer note. This discards the user's text.
  const formKey = useFormKey(botLockKey({ id: orderId }));
  const [initialFormKey] = useState(formKey);
  const hasStartedAgain = formKey !== initialFormKey;
  const bot = hasStartedAgain ? botOrders.get(orderId) : undefined;
  return <NoteForm key={formKey} newerNote={bot && noteOf(bot)} />;
}
