import { useState } from 'react';
import { Text, View } from 'react-native';
import { useStr } from '@/base/texts/translate';
import { createStyles, useStyle } from '@/base/theme/styles';
import { VButton, VButtonType } from '@/component/button/VButton';
import { useDialogTitleId } from '@/component/overlay/dialogTitle';
import { useAppSheet } from '@/component/sheet/appSheet';
import { toast } from '@/component/toast/toast';
import { Constants } from '@/platform/constants';
import { parseErrorTips } from '../../../errors/parseErrorTips';
import { useAccountInfo } from '../../../state/accountHooks';
import { FormField } from '@/component/form/FormField';
import { LinkButton } from '@/component/form/LinkButton';
import { changeAvatar } from './changeAvatar';
import { RoundImageView } from '../../../views/RoundImageView';
import { useChangeNickName } from './useChangeNickName';

/** Changes how others see the user. */
export default function AvatarNickNameSheet() {
  const st = useStr();
  const style = useStyle(styles);
  const sheet = useAppSheet();
  const { avatar, nickname = '' } = useAccountInfo();
  const { isBusy, changeNickName } = useChangeNickName();
  const [typed, setTyped] = useState(nickname);
  const [refusal, setRefusal] = useState<string>();
  const name = typed.trim();

  const save = () => {
    if (!name) return;
    if (name === nickname) {
      sheet.dismissAll();
      return;
    }
    changeNickName(name, {
      onChanged: () => {
        sheet.dismissAll();
        toast(st('profile_saved'));
      },
      onRefused: (error) => setRefusal(parseErrorTips(st, error)),
    });
  };
  return (
    <View style={style.sheet}>
      <Text id={useDialogTitleId()} role="heading" style={style.title}>
        {st('profile_title')}
      </Text>
      <View style={style.picture}>
        <RoundImageView size={80} source={avatar} />
        <View>
          <LinkButton text={st('profile_change_picture')} onPress={changeAvatar} />
        </View>
      </View>
      <FormField
        label={st('profile_nickname')}
        error={refusal}
        hint={st('profile_nickname_hint')}
        value={typed}
        onChange={(text) => {
          setTyped(text);
          setRefusal(undefined);
        }}
        maxLength={20}
        autoComplete="nickname"
        returnKeyType="done"
        onSubmitEditing={save}
      />
      <View style={style.room} />
      <VButton
        type={VButtonType.primary}
        text={st('profile_save')}
        disabled={!name}
        loading={isBusy}
        onPress={save}
      />
    </View>
  );
}

const styles = createStyles((t) => ({
  sheet: { flex: 1, paddingHorizontal: 16, paddingTop: 16, paddingBottom: Constants.safeBottom + 20 },
  title: { fontSize: 20, lineHeight: 28, fontWeight: '600', textAlign: 'center', color: t.accent },
  picture: { alignItems: 'center', paddingVertical: 16 },
  room: { flex: 1 },
}));
