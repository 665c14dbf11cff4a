/*
 * Renders the sheet in which the user edits their own name for a wallet. The text starts as the
 * current name, is trimmed for saving, and goes to `renameWallet`; the sheet closes once the
 * change is accepted.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { renameWallet, useIsFollowPending } from '@/onchain/trader/followChanges';
import { useFollows } from '@/onchain/trader/follows';

interface Props {
  wallet_address: string;
  /** Public name of the wallet. */
  name: string;
  /**
   * Called when the sheet is closed, and also after a successful save.
   */
  onDone: () => void;
}

const maxNameLength = 30;

/** Gives a wallet a name that only the user sees. */
export default function RenameSheet({ wallet_address, name, onDone }: Props) {
  const st = useStr();
  const currentName = useFollows().nameOf(wallet_address) ?? '';
  // The current name is only the initial value, so later changes of it don't overwrite what the
  // user types.
  const [text, setText] = useState(currentName);
  const isBusy = useIsFollowPending(wallet_address);
  // If empty, the public name is shown again.
  const newName = text.trim();
  const save = async () => {
    // With any other status the sheet stays open and keeps the text, so the user can try again.
    if ((await renameWallet(wallet_address, newName)).status === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st('onchain_rename')}
      onClose={onDone}
      actions={[
        {
          text: st('word_save'),
          disabled: newName === currentName,
          loading: isBusy,
          onPress: () => void save(),
        },
      ]}
    >
      <FormField
        label={st('onchain_rename_name')}
        value={text}
        onChange={setText}
        maxLength={maxNameLength}
        hint={st('onchain_rename_hint', { name })}
      />
    </SheetFrame>
  );
}
