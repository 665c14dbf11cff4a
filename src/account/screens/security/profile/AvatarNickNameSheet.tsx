/*
 * Lets the user change the picture and edit the nickname in one sheet. The picture has its own
 * action, `changeAvatar`, while the save button covers only the nickname. The typed text is
 * cleaned on each render, and `save` sends that cleaned name; the sheet closes on success and
 * stays open with an error otherwise.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { parseErrorTips } from '@/account/errors/parseErrorTips';
import { useAccountInfo } from '@/account/state/accountHooks';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { cleanText } from '@/community/people/isolatedName';
import { FormField } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { RoundImageView } from '@/component/picture/RoundImageView';
import { appSheet } from '@/component/sheet/appSheet';
import { SheetFrame } from '@/component/sheet/SheetFrame';
import { toast } from '@/component/toast/toast';
import { changeAvatar } from './changeAvatar';
import { useChangeNickName } from './useChangeNickName';

/** Changes the user's picture and nickname. */
export default function AvatarNickNameSheet() {
  const st = useStr();
  const style = useStyle(styles);
  const { avatar, nickname = '' } = useAccountInfo();
  const { isBusy, changeNickName } = useChangeNickName();
  // The nickname is only the initial value, so a later change of the account info doesn't
  // overwrite what the user is typing.
  const [input, setInput] = useState(nickname);
  const [errorText, setErrorText] = useState<string>();
  // Pasted text may contain invisible characters.
  const name = cleanText(input);

  const save = () => {
    // The keyboard's done key also calls `save`, even while the button is disabled for an empty
    // name.
    if (!name) return;
    // An unchanged name needs no request, so the sheet just closes, without the toast.
    if (name === nickname) {
      appSheet.dismissAll();
      return;
    }
    changeNickName(name, {
      onChanged: () => {
        appSheet.dismissAll();
        toast(st('profile_saved'));
      },
      // `error` is undefined if the outcome is unknown.
      onRejected: (error) => setErrorText(error ? parseErrorTips(st, error) : st('change_unknown')),
    });
  };
  return (
    <SheetFrame
      title={st('profile_title')}
      keyboardShouldPersistTaps="handled"
      actions={[{ text: st('word_save'), disabled: !name, loading: isBusy, onPress: save }]}
    >
      <View style={style.picture}>
        <RoundImageView size={80} source={avatar} />
        <View>
          <LinkButton text={st('profile_change_picture')} onPress={changeAvatar} />
        </View>
      </View>
      <FormField
        label={st('profile_nickname')}
        error={errorText}
        hint={st('profile_nickname_hint')}
        value={input}
        onChange={(text) => {
          setInput(text);
          // The error was about the previous text, so it disappears with the first edit.
          setErrorText(undefined);
        }}
        maxLength={20}
        autoComplete="nickname"
        returnKeyType="done"
        onSubmitEditing={save}
      />
    </SheetFrame>
  );
}

const styles = createStyles(() => ({
  picture: { alignItems: 'center', paddingBottom: 16 },
}));
