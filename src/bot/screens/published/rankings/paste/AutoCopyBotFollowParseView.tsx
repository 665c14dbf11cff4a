import { useState } from 'react';
import { navigate } from '@/base/route/navigation';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { openPastedBot } from './pastedBot';

/** Opens a published bot from a pasted link, or from a message that contains one. */
export default function AutoCopyBotFollowParseView({ onDone }: { onDone: () => void }) {
  const st = useStr();
  const [text, setText] = useState('');
  const [isInvalid, setInvalid] = useState(false);
  const open = () => {
    if (openPastedBot(text)) onDone();
    else setInvalid(true);
  };
  const findBots = () => {
    onDone();
    navigate('BotRankPage');
  };
  return (
    <SheetFrame
      title={st('rank_paste_title')}
      onClose={onDone}
      actions={[
        { text: st('rank_paste_all'), onPress: findBots },
        // The last action is the primary button: the list of all bots as long as the field is empty.
        ...(text.trim() ? [{ text: st('rank_paste_open'), onPress: open }] : []),
      ]}
    >
      <FormField
        label={st('word_link')}
        value={text}
        onChange={(next) => {
          setText(next);
          setInvalid(false);
        }}
        onSubmitEditing={open}
        error={isInvalid ? st('rank_paste_wrong') : undefined}
      />
    </SheetFrame>
  );
}
