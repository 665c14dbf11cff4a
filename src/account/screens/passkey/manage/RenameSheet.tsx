/*
 * Lets the user change the name of a credential and saves it on the server. The sheet holds the
 * typed text, the busy state and the last error itself. The caller only learns of success, through
 * `onRenamed`, and has to close the sheet and reload the list.
 */
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { FormField } from '@/component/form/FormField';
import { useEffectOnce } from '@/component/hooks/timing';
import { SheetContentWrap } from '@/component/sheet/SheetContentWrap';
import { getHostConfig } from '@/network/host/HostConfigManager';
import { AuthType } from '@/network/request/AuthType';
import { Network } from '@/network/request/Network';
import type { PasskeyCredential } from './PasskeyCredential';

const renameCredential = (credential_id: string, name: string) =>
  Network.post({
    url: `${getHostConfig().accountServiceHost}/account/rename_passkey`,
    data: { credential_id, name },
    authType: AuthType.Access,
    once: true,
  });

interface Props {
  entry: PasskeyCredential;
  onClose: () => void;
  onRenamed: () => void;
}

/**
 * Limits the typed text, including outer spaces that are trimmed later.
 */
const maxNameLength = 40;

export const RenameSheet = ({ entry, onClose, onRenamed }: Props) => {
  const st = useStr();
  const style = useStyle(styles);
  // Starts with the saved name, which is empty for an unnamed passkey.
  const [text, setText] = useState(entry.name);
  const [isBusy, setBusy] = useState(false);
  const [failure, setFailure] = useState<string>();
  const input = useRef<TextInput>(null);
  useEffectOnce(() => input.current?.focus());
  // " Office " is saved as "Office". Spaces alone give an empty name, which can't be saved.
  const name = text.trim();
  const save = () => {
    // The keyboard's done key calls this too, whatever the state of the save button, so both
    // conditions are checked here again.
    if (isBusy || !name) return;
    setBusy(true);
    setFailure(undefined);
    renameCredential(entry.credential_id, name).subscribe({
      next: onRenamed,
      // Makes saving possible again and keeps the typed text for another attempt. After success,
      // the busy state stays, as the caller closes the sheet.
      error: (error: unknown) => {
        setBusy(false);
        setFailure(parseErrorTips(st, error));
      },
    });
  };
  return (
    <SheetContentWrap
      title={st('passkey_rename')}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={style.content}
      content={
        <FormField
          ref={input}
          label={st('word_name')}
          error={failure}
          value={text}
          onChange={setText}
          maxLength={maxNameLength}
          autoCapitalize="sentences"
          returnKeyType="done"
          onSubmitEditing={save}
        />
      }
      cancelButton={st('button_cancel')}
      onCancel={onClose}
      confirmButton={st('word_save')}
      confirmDisabled={!name}
      onConfirmLoading={isBusy}
      onConfirm={save}
    />
  );
};

const styles = createStyles(() => ({ content: { paddingHorizontal: 16, paddingTop: 8 } }));
