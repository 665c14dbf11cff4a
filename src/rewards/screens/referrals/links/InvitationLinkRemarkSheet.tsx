/*
 * Shows a sheet with one text field for a link's remark and saves it with `updateShareCode`. The
 * outer component picks the code to edit and the form's key, and the inner form holds the typed
 * text until it is saved. An accepted save and closing the sheet both end in `onDone`.
 */
import { useState } from 'react';
import { useStr } from '@/base/texts/translate';
import { useBusy } from '@/change/busy';
import { FormField } from '@/component/form/FormField';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import type { ShareCode } from '@/rewards/referrals/rebateRecords';
import { codeLockKey, remarkLimit, updateShareCode, useEditedCode } from '@/rewards/referrals/shareCodes';

interface Props {
  code: ShareCode;
  onDone: () => void;
}

const RemarkForm = ({ code, onDone }: Props) => {
  const st = useStr();
  const [text, setText] = useState(code.remark);
  const isBusy = useBusy(codeLockKey(code.share_code));
  // Trimmed before both the comparison and the request: with the remark "Work", typing "Work "
  // leaves the save button disabled.
  const remark = text.trim();
  const save = async () => {
    const { status } = await updateShareCode(code, { remark });
    if (status === 'accepted') onDone();
  };
  return (
    <SheetFrame
      title={st('rebate_remark')}
      onClose={onDone}
      actions={[
        {
          text: st('word_save'),
          disabled: remark === code.remark,
          loading: isBusy,
          onPress: () => void save(),
        },
      ]}
    >
      <FormField
        label={st('rebate_remark')}
        hint={st('rebate_remark_hint')}
        maxLength={remarkLimit}
        value={text}
        onChange={setText}
      />
    </SheetFrame>
  );
};

/** Edits the name of a link, which only its owner sees. */
export default function InvitationLinkRemarkSheet({ code, onDone }: Props) {
  // The form opens again if another device has changed the code.
  const { formKey, code: displayedCode = code } = useEditedCode(code);
  // A new key remounts the form. Without it, `useState` would keep the text typed over the old
  // remark.
  return <RemarkForm key={formKey} code={displayedCode} onDone={onDone} />;
}
